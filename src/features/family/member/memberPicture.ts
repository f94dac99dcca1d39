import type { PersonPortrait } from '@/components/photos/PersonPortraits';
import { tCore } from '@/core/texts';
import type { ApiResult } from '@/data/server/types';
import type { FamilyMember } from '@/domain/records/member';
import { settled } from '@/store/inBackground';
import { accessTokenOf, resolveStoreViewer } from '@/store/storeHelpers';
import type { GroupServices } from '../group/groupServices';

type Services = Pick<GroupServices, 'getState' | 'server'>;
type Picture = Pick<FamilyMember, 'avatarBase64' | 'avatarLocalKey' | 'avatarIconKey'>;

/** Gives a member his own photo, a data URI. The user's own goes to his account as well. */
export async function setPhoto(memberId: string, photo: string, services: Services): Promise<void> {
  const isSaved = await savePicture(memberId, services, { avatarBase64: photo, avatarLocalKey: undefined });
  if (!isSaved) return;
  await changeAccountPhoto(memberId, services, (accessToken) =>
    services.server.uploadAvatar(accessToken, photo.replace(/^data:[^,]*;base64,/, '')),
  );
  say('memberDetail.toasts.photoUpdated', services);
}

export async function setPortrait(
  memberId: string,
  portrait: PersonPortrait,
  services: Services,
): Promise<void> {
  // An icon would be shown before the portrait.
  const picture = { avatarBase64: null, avatarLocalKey: portrait, avatarIconKey: null };
  if (await savePicture(memberId, services, picture)) say('memberDetail.toasts.photoUpdated', services);
}

/** Leaves the member's initials. */
export async function clearPhoto(memberId: string, services: Services): Promise<void> {
  const isSaved = await savePicture(memberId, services, { avatarBase64: null, avatarLocalKey: undefined });
  if (!isSaved) return;
  await changeAccountPhoto(memberId, services, services.server.deleteAvatar);
  say('memberDetail.toasts.photoCleared', services);
}

/** Choosing a photo takes a while: the member is changed as he is by then. */
async function savePicture(
  memberId: string,
  { getState }: Services,
  picture: Partial<Picture>,
): Promise<boolean> {
  const member = getState().snapshot.members.find(({ id }) => id === memberId);
  return member !== undefined && getState().updateMember({ ...member, ...picture });
}

/**
 * Without a connection the account keeps its old photo, and what was changed here stands all the same: reading the
 * profile anew would bring the old photo back.
 */
async function changeAccountPhoto(
  memberId: string,
  { getState }: Services,
  change: (accessToken: string) => Promise<ApiResult<unknown>>,
): Promise<void> {
  const accessToken = accessTokenOf(getState());
  if (!accessToken || resolveStoreViewer(getState())?.id !== memberId) return;
  const answer = await change(accessToken);
  if (answer.ok) await settled(() => getState().refreshProfileMe());
}

function say(
  key: 'memberDetail.toasts.photoUpdated' | 'memberDetail.toasts.photoCleared',
  { getState }: Services,
): void {
  getState().showToast(tCore(key, { ns: 'family' }));
}
