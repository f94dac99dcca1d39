import { expect, it, vi } from 'vitest';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { changePetPicture, chosenPetPicture } from './petPicture';

const rex = aMember({ id: 'rex', role: 'PET_NO_DEVICE', petMeta: { species: 'Dog' } });
const photographed = { ...rex, avatarBase64: 'data:old', avatarLocalKey: 'barsik', avatarIconKey: 'fam-pet' };
const none = { avatarBase64: null, avatarLocalKey: undefined, avatarIconKey: null };

it.each([
  [{ avatarBase64: 'data:new' }, null],
  [{ avatarIconKey: 'fam-pet-dog' }, 'fam-pet-dog'],
  [{ avatarLocalKey: 'barsik' }, 'barsik'],
  [{}, 'fam-pet-dog'],
])('%o takes the place of any other picture, and is then marked as %s', async (picture, marked) => {
  const updateMember = vi.fn(async () => true);
  const showToast = vi.fn();
  useKalvioStore.setState({ snapshot: aSnapshot({ members: [photographed] }), updateMember, showToast });

  await changePetPicture('rex', picture, 'changed');
  const changed = { ...rex, ...none, ...picture };
  expect(updateMember).toHaveBeenCalledWith(changed);
  expect(showToast).toHaveBeenCalledWith('changed');
  expect(chosenPetPicture(changed, 'fam-pet-dog')).toBe(marked);

  updateMember.mockResolvedValue(false);
  await changePetPicture('rex', picture, 'refused');
  expect(showToast).toHaveBeenCalledTimes(1);
});
