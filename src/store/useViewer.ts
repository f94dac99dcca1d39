import { resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import { identityOf } from './storeHelpers';
import { useKalvioStore } from './useKalvioStore';

/** Finds the member that this device's user is, and the others by their ids. */
export function useViewer() {
  const members = useKalvioStore((state) => state.snapshot.members);
  const me = useKalvioStore((state) => state.me);
  const session = useKalvioStore((state) => state.session);
  return {
    viewer: resolveCurrentUserMember(members, identityOf({ me, session })),
    memberOf: (memberId: string) => members.find((member) => member.id === memberId),
  };
}
