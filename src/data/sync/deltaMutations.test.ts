import { describe, expect, it } from 'vitest';
import type { SyncEntityType } from '@/domain/records/enumerations';
import type { OutboxMutation } from '@/domain/records/outbox';
import type { AppSnapshot, PrivateVault } from '@/domain/records/snapshot';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { buildDigestsFromSplit, withDoubtAbout } from './deltaMeta';
import { buildDeltaMutations } from './deltaMutations';
import type { DeltaSyncMeta } from './types';

const EMPTY_VAULT: PrivateVault = {
  ownerMemberId: 'member_anna',
  medications: [],
  intakeSlots: [],
  cabinetMedicines: [],
  updatedAtEpochMs: 0,
};
const CABINET_KEY = 'shared:cabinet_medicine:cab_paracetamol';
const agreed = aSnapshot({
  cabinetMedicines: [aMedicine()],
  medications: [aCourse()],
  intakeSlots: [aSlot()],
});
const [slot] = agreed.intakeSlots;
const meta: DeltaSyncMeta = {
  ...buildDigestsFromSplit(agreed, EMPTY_VAULT),
  sharedCursor: 5,
  entityVersions: { [CABINET_KEY]: 3 },
};

function pending(
  clientMutationId: string,
  entityType: SyncEntityType,
  entityId: string,
  operation: string,
  payload = {},
): OutboxMutation {
  const payloadJson = JSON.stringify(payload);
  return { clientMutationId, entityType, entityId, operation, payloadJson, createdAtEpochMs: 0, attempts: 0 };
}
const mark = (id: string, operation: string, stockDelta: number) =>
  pending(id, 'intake_slot', slot.id, operation, {
    cabinetMedicineId: 'cab_paracetamol',
    stockDelta,
    batchId: 'batch_1',
  });
const taken: AppSnapshot = {
  ...agreed,
  cabinetMedicines: [aMedicine({ remainingUnits: 29 })],
  medications: [aCourse({ remainingUnits: 29 })],
  intakeSlots: [{ ...slot, status: 'TAKEN' }],
};

/** Each mutation as one line: operation, record, id and reason. */
function linesOf(family: AppSnapshot, outbox: OutboxMutation[], known = meta, vault = EMPTY_VAULT): string[] {
  return buildDeltaMutations(family, vault, outbox, known).map((mutation) => {
    const { operation, entityId, clientMutationId } = mutation;
    const detail =
      mutation.operation === 'STOCK_DELTA'
        ? mutation.stockDelta
        : 'opReason' in mutation && mutation.opReason;
    return [operation, entityId, clientMutationId, detail || '-'].join(' ');
  });
}

it('sends nothing when nothing differs, whatever the outbox says', () => {
  expect(linesOf(agreed, [pending('a', 'shopping_item', 'shop_1', 'CREATE')])).toEqual([]);
});

describe('an intake', () => {
  it('changes the stock of a medicine that the server knows', () => {
    expect(buildDeltaMutations(taken, EMPTY_VAULT, [mark('a', 'MARK_TAKEN', -1)], meta)).toEqual([
      {
        clientMutationId: 'a:stock',
        vaultKind: 'shared',
        entityType: 'cabinet_medicine',
        entityId: 'cab_paracetamol',
        operation: 'STOCK_DELTA',
        baseEntityVersion: 3,
        stockDelta: -1,
        batchId: 'batch_1',
      },
      expect.objectContaining({ clientMutationId: 'a', operation: 'UPSERT', opReason: 'MARK_TAKEN' }),
      expect.objectContaining({ clientMutationId: 'a:shared:medication:course_paracetamol:UPSERT' }),
    ]);
  });

  it('tells its time and dose, though its outbox row is written a moment later', () => {
    const marked = {
      status: 'TAKEN',
      takenAtIso: '08:05',
      actualDoseAmount: 2,
      updatedAtEpochMs: 10,
    } as const;
    const row = { ...pending('a', 'intake_slot', slot.id, 'MARK_TAKEN'), createdAtEpochMs: 11 };
    const family = { ...agreed, intakeSlots: [{ ...slot, ...marked }] };
    expect(buildDeltaMutations(family, EMPTY_VAULT, [row], meta)).toMatchObject([{ payload: marked }]);
  });

  it('sends the whole medicine when it is unknown there or was edited, and both when only its consumers changed', () => {
    const marked = [mark('a', 'MARK_TAKEN', -1)];
    const edited = [pending('e', 'cabinet_medicine', 'cab_paracetamol', 'UPDATE_BATCH'), ...marked];
    const transfer = pending('t', 'shopping_item', 'shop_1', 'TRANSFER', {
      cabinetMedicineId: 'cab_paracetamol',
    });
    const ofMedicine = (lines: string[]) => lines.filter((line) => line.includes(' cab_paracetamol '));
    expect(ofMedicine(linesOf(taken, marked, { ...meta, entityVersions: {} }))).toEqual([
      `UPSERT cab_paracetamol a:${CABINET_KEY}:UPSERT -`,
    ]);
    expect(ofMedicine(linesOf(taken, edited))).toEqual([
      `UPSERT cab_paracetamol a:${CABINET_KEY}:UPSERT UPDATE_BATCH`,
    ]);
    expect(ofMedicine(linesOf(taken, [...marked, transfer]))).toEqual([
      `UPSERT cab_paracetamol t:${CABINET_KEY}:UPSERT REPLENISH_BATCH`,
    ]);
    const consumer = { courseId: 'c', memberId: 'm', dailyConsumption: 1, isPrn: false, updatedAtEpochMs: 1 };
    const withConsumer = {
      ...taken,
      cabinetMedicines: [aMedicine({ remainingUnits: 29, activeConsumers: [consumer] })],
    };
    expect(ofMedicine(linesOf(withConsumer, marked))).toEqual([
      'STOCK_DELTA cab_paracetamol a:stock -1',
      `UPSERT cab_paracetamol a:${CABINET_KEY}:UPSERT -`,
    ]);
  });

  it.each([
    ['UNDO_TAKEN', ['MARK_TAKEN', 'UNDO_TAKEN']],
    ['MARK_TAKEN', ['MARK_TAKEN', 'UNDO_TAKEN', 'MARK_TAKEN']],
  ])('tells %s after %j', (reason, operations) => {
    const outbox = operations.map((operation, index) =>
      mark(`m${index}`, operation, operation === 'MARK_TAKEN' ? -1 : 1),
    );
    const lines = linesOf(taken, outbox);
    expect(lines).toContain(`UPSERT ${slot.id} m${operations.length - 1} ${reason}`);
    expect(lines.filter((line) => line.startsWith('STOCK_DELTA'))).toHaveLength(operations.length);
  });
});

describe('what is gone here', () => {
  const withoutCourse = { ...agreed, medications: [], intakeSlots: [] };
  const deletion = pending('d', 'medication', 'course_paracetamol', 'DELETE');

  it('is deleted there, with what belongs to it', () => {
    expect(linesOf(withoutCourse, [deletion])).toEqual([
      `DELETE ${slot.id} d:shared:intake_slot:${slot.id}:DELETE -`,
      'DELETE course_paracetamol d:DEL -',
    ]);
  });

  it('is deleted even when only a push without an answer has brought it there', () => {
    const before = aSnapshot({ members: agreed.members });
    const known = buildDigestsFromSplit(before, EMPTY_VAULT);
    const unanswered = buildDeltaMutations(agreed, EMPTY_VAULT, [deletion], known);
    expect(linesOf(before, [deletion], known)).toEqual([]);
    expect(linesOf(before, [deletion], withDoubtAbout(known, unanswered))).toEqual([
      `DELETE cab_paracetamol d:${CABINET_KEY}:DELETE -`,
      `DELETE ${slot.id} d:shared:intake_slot:${slot.id}:DELETE -`,
      'DELETE course_paracetamol d:DEL -',
    ]);
  });
});

it('sends both changes of stock when the first may have arrived already', () => {
  const first = buildDeltaMutations(taken, EMPTY_VAULT, [mark('a', 'MARK_TAKEN', -1)], meta);
  const undone = [mark('a', 'MARK_TAKEN', -1), mark('b', 'UNDO_TAKEN', 1)];
  expect(linesOf(agreed, undone, withDoubtAbout(meta, first))).toEqual([
    'STOCK_DELTA cab_paracetamol a:stock -1',
    'STOCK_DELTA cab_paracetamol b:stock 1',
    `UPSERT ${slot.id} a MARK_TAKEN`,
    `UPSERT ${slot.id} b UNDO_TAKEN`,
    'UPSERT course_paracetamol b:shared:medication:course_paracetamol:UPSERT -',
  ]);
});

it('names a record anew once it changed after its last mutation, and each mutation once', () => {
  const edit = pending('e', 'medication', 'course_paracetamol', 'UPDATE');
  const edited = { ...agreed, medications: [aCourse({ remainingUnits: 29, name: 'Iron' })] };
  expect(linesOf(edited, [edit])).toEqual(['UPSERT course_paracetamol e UPDATE']);
  expect(linesOf(edited, [edit, mark('a', 'MARK_TAKEN', -1)])).toContain(
    'UPSERT course_paracetamol a:shared:medication:course_paracetamol:UPSERT UPDATE',
  );

  // One record in both vaults has one last mutation.
  const moved = { ...EMPTY_VAULT, medications: edited.medications };
  expect(linesOf(edited, [edit], meta, moved).slice(0, 3)).toEqual([
    'UPSERT course_paracetamol e UPDATE',
    'UPSERT meta e:private:settings:meta:UPSERT -',
    'UPSERT course_paracetamol e#2 UPDATE',
  ]);
});

it('sends the settings under an id of their own', () => {
  const renamed = { ...agreed, spaceName: 'Dacha', members: [aMember({ name: 'Ann' })] };
  const outbox = [
    pending('m', 'family_member', 'member_anna', 'UPDATE'),
    pending('s', 'settings', 'space_name', 'UPDATE'),
  ];
  expect(linesOf(renamed, outbox)).toEqual([
    'UPSERT member_anna m UPDATE',
    'UPSERT meta s:shared:settings:meta:UPSERT -',
  ]);
});
