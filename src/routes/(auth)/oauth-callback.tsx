export { OAuthCallbackScreen as default } from '@/shell/auth/OAuthCallbackScreen';
