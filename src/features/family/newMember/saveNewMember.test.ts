import { expect, it, vi } from 'vitest';
import { createTestStore } from '@/store/testing/createTestStore';
import { aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { emptyForm } from './newMemberForm';
import { createMemberSaver } from './saveNewMember';

const rex = { ...emptyForm('pet'), name: 'Rex', firstWeight: '12,5' };

it('saves a pet with its first weight', async () => {
  const { store, saved } = await createTestStore(aSnapshot());
  const id = await createMemberSaver(store.getState)(rex);
  const { snapshot } = await saved();
  expect(snapshot?.members.at(-1)).toMatchObject({ id, name: 'Rex' });
  expect(snapshot?.weightRecords).toMatchObject([
    { memberId: id, weightKg: 12.5, note: 'At profile creation' },
  ]);
});

it.each(['the member', 'the weight'])('adds nothing twice when %s could not be written', async (failing) => {
  const { store, services, saved } = await createTestStore(aSnapshot());
  const save = createMemberSaver(store.getState);
  const { saveChanges } = services.storage;
  const write = vi.spyOn(services.storage, 'saveChanges');
  if (failing === 'the weight') write.mockImplementationOnce(saveChanges);
  write.mockRejectedValueOnce(new Error('disk full'));

  await expect(save(rex)).rejects.toThrow('disk full');
  const id = await save({ ...rex, name: 'Max' });
  const { snapshot } = await saved();
  expect(snapshot?.members.map(({ name }) => name)).toEqual(['Anna', 'Max']);
  expect(snapshot?.weightRecords).toMatchObject([{ memberId: id, weightKg: 12.5 }]);
});

it('gives no member when the store refuses', async () => {
  const { store } = await createTestStore(aSnapshot({ members: [aMember({ role: 'HELPER' })] }));
  expect(await createMemberSaver(store.getState)({ ...emptyForm(), name: 'Maria' })).toBe('');
  expect(store.getState().toastMessage).not.toBeNull();
  expect(store.getState().snapshot.members).toHaveLength(1);
});
