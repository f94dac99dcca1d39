export { WelcomeAuthScreen as default } from '@/shell/auth/WelcomeAuthScreen';
