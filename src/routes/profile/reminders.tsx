export { RemindersAndSyncScreen as default } from '@/features/profile/RemindersAndSyncScreen';
