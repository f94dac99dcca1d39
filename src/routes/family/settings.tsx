export { FamilySettingsScreen as default } from '@/features/family/FamilySettingsScreen';
