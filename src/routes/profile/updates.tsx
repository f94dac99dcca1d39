export { AppUpdatesScreen as default } from '@/features/updates/AppUpdatesScreen';
