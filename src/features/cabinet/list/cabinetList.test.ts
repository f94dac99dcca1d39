/*
 * Checks the functions behind the list without rendering anything: filter and search, the
 * subtitle, the stock badge, the details line and the texts about people. Medicines are small
 * overrides of the fixtures, turned into facts by factsOf against a fixed day, so the expected
 * texts don't shift with the calendar.
 */
import { expect, it } from 'vitest';
import { summarizeMedicinePacks } from '@/domain/cabinet/packs';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import { aCabinetBatch, aCourse, aMedicine, aMember } from '../../../../tests/fixtures/smallFamily';
import { factsOf } from '../medicineFacts';
import { cabinetSubtitle } from './cabinetSubtitle';
import { type CabinetListFilter, listMedicines } from './listMedicines';
import { ownerText, peopleOf, takenByText } from './medicinePeople';
import { metaLine } from './metaLine';
import { stockStatus } from './stockStatus';

/**
 * The dates below are counted from this day: 2026-04-09 is 30 days on and still counts as
 * expiring, while 2026-03-09 is one day back and has expired.
 */
const TODAY = '2026-03-10';

/**
 * Keeps the fixture's own id, which the cases below spell out as member_anna.
 */
const anna = aMember({ name: 'Anna Kowalska' });
const ben = aMember({ id: 'ben', name: 'Ben', isCurrentUser: false });
const rex = aMember({ id: 'rex', name: 'Rex', role: 'PET_NO_DEVICE', hasOwnDevice: false });
/**
 * Archived, and so not among those who take a medicine, though the filter with this id still finds
 * medicines.
 */
const gone = aMember({ id: 'gone', name: 'Gone', isArchived: true });
const members = [anna, ben, rex, gone];

/**
 * Without courses nobody takes the medicine, so the facts have no consumers unless a case passes
 * some.
 */
const facts = (medicine: Partial<CabinetMedicine>, medications: Course[] = []) =>
  factsOf(aMedicine(medicine), { members, medications, familySettings: undefined }, TODAY);

const courseOf = (memberId: string, overrides: Partial<Course> = {}) =>
  aCourse({ id: `course_${memberId}`, memberId, ...overrides });

const asNeeded: Partial<Course> = { schedule: { kind: 'PRN', maxPerDay: 3, minIntervalHours: 4 } };

/**
 * A full 28 units make a sealed pack that was never opened, and anything less an active one opened
 * today. So pack(1, 0) is an empty pack that is still marked active.
 */
const pack = (packIndex: number, remainingUnits: number) =>
  aCabinetBatch({
    id: `pack_${packIndex}`,
    openedDateIso: remainingUnits < 28 ? TODAY : null,
    remainingUnits,
    packSize: 28,
    packIndex,
    packStatus: remainingUnits < 28 ? 'ACTIVE' : 'SEALED',
  });
/**
 * The medicine's own remainingUnits is 0, so an amount such as "10/28" can only have come from the
 * batches.
 */
const inPacks = (...batches: CabinetBatch[]): Partial<CabinetMedicine> => ({
  packAccountingMode: 'WHOLE_PACKS',
  packSize: 28,
  remainingUnits: 0,
  batches,
});

// Search and filter must both pass: "nurofen" under LOW lists nothing, because only the syrup with
// its 2 units is low. Case and outer spaces don't matter, whereas the accent and extra letters of
// the third row do. The old ibuprofen stays out of the search under ALL because it is archived.
it.each<[CabinetListFilter, string, string[]]>([
  ['ALL', '', ['nurofen', 'syrup', 'drops']],
  ['ALL', '  IBUPROFEN ', ['nurofen', 'syrup']],
  ['ALL', 'ibuproféne', []],
  ['ALL', 'maker', ['drops']],
  ['LOW', '', ['syrup']],
  ['LOW', 'nurofen', []],
  ['EXPIRING', '', ['drops']],
  ['ARCHIVED', '', ['old']],
  ['MEMBER:member_anna', '', ['nurofen']],
  ['MEMBER:ben', '', ['syrup']],
  ['MEMBER:gone', '', ['drops']],
])('%s with "%s" lists %j', (filter, search, expected) => {
  // The ways to belong to a member are spread over the medicines: nurofen through a course, syrup
  // through ownership, drops through both.
  const cabinet = [
    facts({ id: 'nurofen', name: 'Nurofen', inn: 'Ibuprofen' }, [
      courseOf(anna.id, { cabinetMedicineId: 'nurofen' }),
    ]),
    facts({ id: 'old', name: 'Old ibuprofen', isArchived: true }),
    facts({
      id: 'syrup',
      name: 'Syrup',
      composition: 'ibuprofen 20 mg/ml',
      remainingUnits: 2,
      ownerMemberIds: ['ben'],
    }),
    facts(
      {
        id: 'drops',
        name: 'Drops',
        manufacturer: 'Maker',
        expiryDateIso: '2026-04-09',
        ownerMemberIds: ['gone'],
      },
      [courseOf(gone.id, { cabinetMedicineId: 'drops' })],
    ),
  ];
  expect(listMedicines(cabinet, filter, search).map(({ medicine }) => medicine.id)).toEqual(expected);
});

// The text is matched while it is still unfinished, so "2," has to find "2,5" and "b1, b" has to
// find "B1, B6". Punctuation at the end of the query must therefore not get in the way.
it.each([
  ['n 75', 'Курантил N 75'],
  ['курантил н', 'Курантил N 75'],
  ['mr', 'Диабетон MR'],
  ['2,', 'Кальций 2,5'],
  ['b1, b', 'B1, B6'],
])('"%s" finds "%s" while it is typed', (search, name) => {
  expect(listMedicines([facts({ name })], 'ALL', search)).toHaveLength(1);
});

// The archived medicine has nothing left, yet it adds neither to the items nor to those that need
// attention.
it('counts what needs attention in all that is in use', () => {
  const fine = facts({});
  expect(cabinetSubtitle([], 'en')).toBe('No medicines yet');
  expect(cabinetSubtitle([fine, facts({ isArchived: true, remainingUnits: 0 })], 'en')).toBe(
    '1 item · all good',
  );
  // One medicine that is both low and expired counts once, hence 2 items and 1 for attention.
  expect(cabinetSubtitle([fine, facts({ remainingUnits: 1, expiryDateIso: '2020-01-01' })], 'en')).toBe(
    '2 items · attention: 1',
  );
});

// The first rows fix the precedence: a medicine that has expired says so even with 1 unit left.
// Opened on 2026-02-01 with 28 days of shelf life, the second lasts until about 1 March and has
// expired although its printed date is in 2028. In the labels for packs, "10/28 · +2 pk" is the
// open pack and two sealed ones.
it.each<[string, Partial<CabinetMedicine>, string, string]>([
  ['expired before low', { expiryDateIso: '2026-03-09', remainingUnits: 1 }, 'Expired', 'error'],
  [
    'open for too long',
    { expiryDateIso: '2028-01-01', openedDateIso: '2026-02-01', shelfLifeAfterOpeningDays: 28 },
    'Expired',
    'error',
  ],
  ['expiring in 30 days', { expiryDateIso: '2026-04-09' }, 'Expiring', 'error'],
  ['no packs', inPacks(pack(1, 0)), 'Out of packs', 'error'],
  ['an open pack and reserve', inPacks(pack(1, 10), pack(2, 28), pack(3, 28)), '10/28 · +2 pk', 'success'],
  ['the last pack', inPacks(pack(1, 20)), '20/28 · last', 'success'],
  ['the last pack, nearly empty', inPacks(pack(1, 3)), '3/28 · last', 'warning'],
  ['sealed packs only', inPacks(pack(1, 28), pack(2, 28)), 'Packs: 2', 'success'],
  ['nothing left', { remainingUnits: 0 }, 'Out of stock', 'error'],
  ['little left', { remainingUnits: 2.5 }, 'Low: 2.5 tab.', 'warning'],
  ['tablets dosed in milligrams', { defaultDoseUnit: 'MG' }, 'OK: 30 tab.', 'success'],
])('marks %s', (_, medicine, label, tone) => {
  const row = facts(medicine);
  expect(stockStatus(row, summarizeMedicinePacks(row.medicine, 'en'), false, 'en')).toMatchObject({
    label,
    tone,
  });
});

// For a pet the badge gives the amount in a neutral tone and without a word such as OK or Low. The
// pattern checks the Russian decimal comma and leaves the unit open.
it("marks a pet's stock with the bare amount", () => {
  const row = facts({ ownerMemberIds: [rex.id], remainingUnits: 12.5 });
  // Nobody takes this medicine, so peopleOf falls back to the first owner. It returns the very
  // object from members, which is why === works.
  const isOfPet = peopleOf(row, members).owner === rex;
  expect(stockStatus(row, summarizeMedicinePacks(row.medicine, 'ru'), isOfPet, 'ru')).toEqual({
    label: expect.stringMatching(/^12,5 /),
    tone: 'neutral',
    icon: 'fam-pet',
  });
});

// The fixture's course uses one tablet a day, so 7.5 tablets last 7.5 days. Below one day the text
// stops giving a number, and 0.04 must not be rounded down to "Empty", which is kept for exactly
// 0.
it.each<[string, Partial<CabinetMedicine>, Course[], string]>([
  ['what is left, when nothing else is known', { remainingUnits: 12 }, [], '12 of 30 tab.'],
  ['as-needed use', {}, [courseOf(anna.id, asNeeded)], 'As needed (PRN)'],
  ['how long it lasts', { remainingUnits: 7.5 }, [courseOf(anna.id)], '~7.5d left'],
  ['a last half day', { remainingUnits: 0.5 }, [courseOf(anna.id)], '< 1 day left'],
  ['a last drop, which is not nothing', { remainingUnits: 0.04 }, [courseOf(anna.id)], '< 1 day left'],
  ['nothing', { remainingUnits: 0 }, [courseOf(anna.id)], 'Empty'],
  [
    'the date of the batch that expires first, not of one that is used up',
    {
      expiryDateIso: '2026-05-31',
      batches: [
        { ...pack(1, 0), expiryDateIso: '2026-05-31' },
        { ...pack(2, 20), expiryDateIso: '2027-11-30' },
      ],
    },
    [],
    'Exp. 11.2027',
  ],
  ['packs', inPacks(pack(1, 10), pack(2, 28)), [], expect.stringContaining('10')],
])('sums up %s', (_, medicine, courses, expected) => {
  const row = facts(medicine, courses);
  // toEqual is needed for the last row, whose expected value is a matcher and not a string; toBe
  // would compare it by identity.
  expect(metaLine(row, summarizeMedicinePacks(row.medicine, 'en'), 'en')).toEqual(expected);
});

it('says whose a medicine is and who takes it', () => {
  // Gives the owner's text first and the takers' text second. The takers are worded in AVATAR_ONLY
  // mode to show that takenByText still spells out names there.
  const describe = (medicine: Partial<CabinetMedicine>, ...takers: string[]) => {
    const row = facts(
      medicine,
      takers.map((id) => courseOf(id)),
    );
    const people = peopleOf(row, members);
    return [ownerText(row, people, 'FIRST_NAME', 'en'), takenByText(people.consumers, 'AVATAR_ONLY', 'en')];
  };
  // Of the four takers the archived one drops out, which leaves Anna, Ben and Rex: two are named
  // and one is counted. Having takers but no exclusive owner, the medicine reads as shared.
  expect(describe({}, 'member_anna', 'ben', 'gone', 'rex')).toEqual([
    'Shared cabinet',
    'Taken by: Anna, Ben +1',
  ]);
  expect(describe({}, 'ben')).toEqual(['Shared cabinet', 'Taken by: Ben']);
  expect(describe({ ownerMemberIds: ['member_anna'] })[0]).toBe('Anna');
  // An owner's id that matches no member counts as having no owner.
  expect(describe({ ownerMemberIds: ['deleted'] })[0]).toBe('Shared cabinet');
  expect(describe({ ownerMemberIds: ['ben'], exclusiveToOwner: true })[0]).toBe('Personal pack · Ben');
});
