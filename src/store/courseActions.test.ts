import { expect, it } from 'vitest';
import { aCourse, aMedicine, aSlot, aSnapshot } from '../../tests/fixtures/smallFamily';
import { createTestStore } from './testing/createTestStore';

it('deletes a course with its intakes, and keeps the history when asked to', async () => {
  const family = aSnapshot({
    medications: [aCourse()],
    cabinetMedicines: [aMedicine()],
    intakeSlots: [aSlot({ status: 'TAKEN' }), aSlot({ scheduledTimeIso: '20:00' })],
  });
  const { store, saved } = await createTestStore(family);

  await store.getState().deleteCourse('course_paracetamol', { keepHistory: true });

  expect(store.getState().toastMessage).toBe('Course "Paracetamol" deleted');
  const { snapshot, outbox } = await saved();
  expect(snapshot?.medications).toEqual([]);
  expect(snapshot?.intakeSlots).toMatchObject([{ status: 'TAKEN' }]);
  expect(outbox).toMatchObject([
    { entityType: 'medication', entityId: 'course_paracetamol', operation: 'DELETE' },
  ]);
});
