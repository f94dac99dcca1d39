export { AchievementsScreen as default } from '@/features/profile/AchievementsScreen';
