/*
 * Checks how an account that is bound to two members is left with one. The fixtures give a member
 * entered by the family and a double made from the server's list, with records that name the
 * double, so the tests can follow both the merge and the moved ids.
 */
import { expect, it } from 'vitest';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { withOneMemberPerAccount } from './oneMemberPerAccount';

const dad = aMember({ id: 'member_z', name: 'Dad', accountUserId: 'ben', allergies: ['nuts'] });
const double = aMember({
  id: 'member_user_ben',
  name: 'Ben',
  accountUserId: 'ben',
  allergies: ['aspirin'],
  intakeVisibility: 'PRIVATE',
});
/**
 * The records below name the double by this id. The second test needs it to be the id that
 * `memberIdOfUser` derives from the account, since no double is there to tell of it.
 */
const { id } = double;
const records = {
  medications: [aCourse({ memberId: id })],
  intakeSlots: [aSlot({ memberId: id, markedByMemberId: id })],
  cabinetMedicines: [aMedicine({ ownerMemberIds: [id, dad.id], privateOwnerMemberId: id })],
  weightRecords: [
    { id: 'weight', memberId: id, dateIso: '2025-03-03', weightKg: 80, note: '', updatedAtEpochMs: 1 },
  ],
};
const child = aMember({ id: 'child', caregiverMemberIds: [id] });

it.each([
  ['before him', [double, dad]],
  ['behind him', [dad, double]],
])('lets the member made from the list, standing %s, go up in the one whom the family entered', (_, both) => {
  const single = withOneMemberPerAccount(aSnapshot({ members: [...both, child], ...records }));
  expect(single.members).toMatchObject([
    { name: 'Dad', allergies: ['nuts', 'aspirin'], intakeVisibility: 'PRIVATE' },
    { caregiverMemberIds: [dad.id] },
  ]);
  // Searching the whole text catches a leftover reference in any field, not just those checked
  // above.
  expect(JSON.stringify(single)).not.toContain(id);
  expect(single.cabinetMedicines[0].ownerMemberIds).toEqual([dad.id]);
  // A settled family must come back as the same object, or each pass would count as a change.
  expect(withOneMemberPerAccount(single)).toBe(single);
});

it('gives him what arrives for the double after it has gone', () => {
  expect(JSON.stringify(withOneMemberPerAccount(aSnapshot({ members: [dad], ...records })))).not.toContain(
    id,
  );
});

it('never joins the courses of two members whom the family entered', () => {
  // Stands second in the list yet keeps the account, so position does not decide. The course stays
  // with the member who lost it.
  const other = { ...dad, id: 'member_a' };
  const medications = [aCourse({ memberId: dad.id })];
  const single = withOneMemberPerAccount(aSnapshot({ members: [dad, other], medications }));
  expect(single.members.map(({ accountUserId }) => accountUserId)).toEqual([undefined, 'ben']);
  expect(single.medications).toBe(medications);
});
