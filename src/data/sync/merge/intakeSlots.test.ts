import { expect, it } from 'vitest';
import { aSlot } from '../../../../tests/fixtures/smallFamily';
import { truerOf } from './intakeSlots';

const taken = aSlot({ status: 'TAKEN', updatedAtEpochMs: 1 });
const planned = aSlot({ updatedAtEpochMs: 2 });
const undone = aSlot({ preTakenStatus: 'DUE', updatedAtEpochMs: 2 });

it.each([
  ['outlasts a later plan', planned, taken],
  ['yields to a later undo', undone, undone],
])('of two copies of an intake the taken one %s', (_case, later, truer) => {
  expect([truerOf(taken, later), truerOf(later, taken)]).toEqual([truer, truer]);
});
