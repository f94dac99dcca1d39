export { IntakePrivacyScreen as default } from '@/features/profile/IntakePrivacyScreen';
