export { SecurityAndAccountScreen as default } from '@/features/profile/SecurityAndAccountScreen';
