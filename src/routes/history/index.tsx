export { HistoryScreen as default } from '@/features/profile/HistoryScreen';
