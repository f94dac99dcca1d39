export { MemberDetailScreen as default } from '@/features/family/MemberDetailScreen';
