import { describe, expect, it } from 'vitest';
import type { PrivateVault } from '@/domain/records/snapshot';
import { aCourse, aMedicine, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { buildDigestsFromSplit } from './deltaMeta';
import { buildDeltaMutations } from './deltaMutations';
import { readDeltaPushAnswer } from './deltaProtocol';
import { reconcileDeltaPushResults } from './pushResults';

const EMPTY_VAULT: PrivateVault = {
  ownerMemberId: 'member_anna',
  medications: [],
  intakeSlots: [],
  cabinetMedicines: [],
  updatedAtEpochMs: 0,
};
const KEY = 'shared:cabinet_medicine:cab_paracetamol';
const family = aSnapshot({ cabinetMedicines: [aMedicine()], medications: [aCourse()] });
const meta = { ...buildDigestsFromSplit(aSnapshot(), EMPTY_VAULT), sharedCursor: 10 };
const sent = buildDeltaMutations(family, EMPTY_VAULT, [], meta);
const [medicineSent, courseSent] = sent;

/** The server's answer to the two records sent. */
function reconcile(results: object[], sharedCursor: number | undefined, mutations = sent) {
  const known = { serverVersion: 10, privateServerVersion: 0, syncScopeId: null };
  const answer = readDeltaPushAnswer({ results, sharedCursor, privateCursor: 0 }, known);
  return reconcileDeltaPushResults(family, EMPTY_VAULT, meta, mutations, answer);
}
const resultOf = (
  { clientMutationId, vaultKind, entityType, entityId }: (typeof sent)[number],
  outcome: string,
) => ({
  clientMutationId,
  vaultKind,
  entityType,
  entityId,
  outcome,
});
const medicineThere = (overrides = {}) => ({
  entityType: 'cabinet_medicine',
  entityId: 'cab_paracetamol',
  entityVersion: 4,
  deleted: false,
  payload: aMedicine({ remainingUnits: 12 }),
  ...overrides,
});

describe('the cursor', () => {
  const applied = [
    { ...resultOf(medicineSent, 'APPLIED'), serverSeq: 11 },
    { ...resultOf(courseSent, 'APPLIED'), serverSeq: 12 },
  ];
  it.each([
    ['passes over the own changes', applied, 12, 12, false],
    ['stays before a change of somebody else', applied, 13, 10, true],
    ['stays where a change was rejected', [applied[0], resultOf(courseSent, 'REJECTED')], 12, 10, true],
    ['stays when the answer names none', applied, undefined, 10, true],
  ])('%s', (_title, results, answered, cursor, needsFollowUpPull) => {
    const reconciled = reconcile(results, answered);
    expect(reconciled).toMatchObject({ deltaMeta: { sharedCursor: cursor }, needsFollowUpPull });
    expect(reconciled.serverAdjustedState).toBe(false);
  });
});

it('agrees on what was applied, and offers again what was rejected', () => {
  const { deltaMeta } = reconcile(
    [{ ...resultOf(medicineSent, 'APPLIED'), entityVersion: 2 }, resultOf(courseSent, 'REJECTED')],
    10,
  );
  expect(deltaMeta.entityVersions).toEqual({ [KEY]: 2 });
  expect(buildDeltaMutations(family, EMPTY_VAULT, [], deltaMeta).map(({ entityId }) => entityId)).toEqual([
    'course_paracetamol',
  ]);
});

it.each(['CONFLICT_SERVER_WINS', 'CONFLICT_MERGED', 'DUPLICATE_IGNORED'])(
  'with %s takes the record that the server holds, and shows its stock in the courses',
  (outcome) => {
    const results = [
      { ...resultOf(medicineSent, outcome), entity: medicineThere() },
      resultOf(courseSent, 'APPLIED'),
    ];
    const { sharedSnapshot, deltaMeta, serverAdjustedState } = reconcile(results, 10);
    expect(serverAdjustedState).toBe(true);
    expect(sharedSnapshot.cabinetMedicines).toEqual([aMedicine({ remainingUnits: 12 })]);
    expect(sharedSnapshot.medications).toEqual([aCourse({ remainingUnits: 12 })]);
    expect(buildDeltaMutations(sharedSnapshot, EMPTY_VAULT, [], deltaMeta)).toEqual([]);
  },
);

it('removes what was deleted there, and remembers it', () => {
  const deleted = medicineThere({ deleted: true, payload: null });
  const { sharedSnapshot, deltaMeta, tombstonedByType } = reconcile(
    [{ ...resultOf(medicineSent, 'CONFLICT_TOMBSTONE_WINS'), deleted: true, entity: deleted }],
    10,
  );
  expect(sharedSnapshot.cabinetMedicines).toEqual([]);
  expect(deltaMeta.entityDigests).not.toHaveProperty(KEY);
  expect(tombstonedByType.get('cabinet_medicine')).toEqual(new Set(['cab_paracetamol']));
});
