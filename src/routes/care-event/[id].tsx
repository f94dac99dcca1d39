import { lazyScreen } from '@/shell/navigation/lazyScreen';

export default lazyScreen(
  async () => (await import('@/features/family/CareEventDetailScreen')).CareEventDetailScreen,
);
