export { NewFamilyMemberScreen as default } from '@/features/family/NewFamilyMemberScreen';
