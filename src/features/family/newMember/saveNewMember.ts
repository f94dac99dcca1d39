import { todayIso } from '@/core/dates';
import { tCore } from '@/core/texts';
import type { StoreGet } from '@/store/storeState';
import { firstWeightKg, memberFromForm } from './memberFromForm';
import type { NewMemberForm } from './newMemberForm';

/**
 * Saves the member of one form, and a pet's first weight. What could not be written to the disk stands in the family
 * all the same and goes with the next save, so it is remembered: the next try changes the member and adds nothing twice.
 *
 * Gives the member's id, or "" when the store has refused. Rejects when it could not be saved.
 */
export function createMemberSaver(getState: StoreGet) {
  let memberId = '';
  let hasWeight = false;

  async function saveMember(form: NewMemberForm): Promise<boolean> {
    const { addMember, updateMember, snapshot } = getState();
    const member = memberFromForm(form);
    const added = snapshot.members.find(({ id }) => id === memberId);
    if (added) return updateMember({ ...added, ...member });

    const saved = addMember(member);
    // Added at once, whether or not it can be written.
    const former = new Set(snapshot.members);
    memberId = getState().snapshot.members.find((other) => !former.has(other))?.id ?? '';
    return (await saved) !== '';
  }

  return async function save(form: NewMemberForm): Promise<string> {
    if (!(await saveMember(form))) return '';
    const weightKg = firstWeightKg(form);
    if (weightKg !== null && !hasWeight) {
      hasWeight = true;
      await getState().addWeightRecord({
        memberId,
        dateIso: todayIso(),
        weightKg,
        note: tCore('newMember.initialWeightNote', { ns: 'family' }),
      });
    }
    return memberId;
  };
}
