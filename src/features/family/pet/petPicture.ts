import type { FamilyMember } from '@/domain/records/member';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { ChosenPicture } from '../newMember/newMemberForm';

/** Gives the pet a picture, or with none the one of its species. `word` is said when that was applied. */
export async function changePetPicture(petId: string, picture: ChosenPicture, word: string): Promise<void> {
  const { snapshot, updateMember, showToast } = useKalvioStore.getState();
  // Choosing a photo takes a while: the pet is changed as it is by then.
  const pet = snapshot.members.find(({ id }) => id === petId);
  if (!pet) return;
  const none = { avatarBase64: null, avatarLocalKey: undefined, avatarIconKey: null };
  if (await updateMember({ ...pet, ...none, ...picture })) showToast(word);
}

/** Tells which of the ready pictures the pet has: the icon of its species, or the cat's portrait, "barsik". */
export function chosenPetPicture(pet: FamilyMember, speciesIcon: string): string | null {
  if (pet.avatarBase64) return null;
  return pet.avatarIconKey || pet.avatarLocalKey || speciesIcon;
}
