export { FamilyInviteScreen as default } from '@/shell/auth/FamilyInviteScreen';
