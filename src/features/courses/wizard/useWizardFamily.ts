import { resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import { identityOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { WizardFamily } from './wizardFamily';

export function useWizardFamily(): WizardFamily {
  const members = useKalvioStore((state) => state.snapshot.members);
  const cabinetMedicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const defaultCoursePrivacy = useKalvioStore((state) => state.snapshot.familySettings?.defaultCoursePrivacy);
  const me = useKalvioStore((state) => state.me);
  const session = useKalvioStore((state) => state.session);
  const activeMembers = members.filter((member) => !member.isArchived);
  return {
    viewer: resolveCurrentUserMember(members, identityOf({ me, session })) ?? activeMembers[0],
    activeMembers,
    cabinetMedicines,
    defaultCoursePrivacy,
  };
}
