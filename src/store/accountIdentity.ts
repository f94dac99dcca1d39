import type { MemberIdentity } from '@/domain/memberIdentity';
import { identityOf } from './storeHelpers';
import type { StoreData } from './storeState';

/** The signed-in user with his picture, by which his member of the family is found and filled in. */
export function accountIdentityOf(state: Pick<StoreData, 'me' | 'session'>): MemberIdentity {
  const avatarBase64 = state.me?.user.avatarBase64 || state.session?.avatarBase64 || null;
  return { ...identityOf(state), avatarBase64 };
}
