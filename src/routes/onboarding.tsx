import { lazyScreen } from '@/shell/navigation/lazyScreen';

export default lazyScreen(async () => (await import('@/shell/onboarding/OnboardingScreen')).OnboardingScreen);
