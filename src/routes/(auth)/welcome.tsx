import { lazyScreen } from '@/shell/navigation/lazyScreen';

export default lazyScreen(async () => (await import('@/shell/auth/WelcomeAuthScreen')).WelcomeAuthScreen);
