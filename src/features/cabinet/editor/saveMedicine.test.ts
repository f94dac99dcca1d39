import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { aSession } from '@/store/testing/aSession';
import { createTestStore } from '@/store/testing/createTestStore';
import {
  aCabinetBatch,
  aCourse,
  aMedicine,
  aMember,
  aSnapshot,
} from '../../../../tests/fixtures/smallFamily';
import type { EditorForm } from './editorForm';
import { readPrefill } from './prefill';
import { createMedicineSaver } from './saveMedicine';
import { seedForm, withScan } from './seedForm';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-03T09:00:00'), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const answer = <Data>(data: Data) => ({ ok: true as const, status: 200, data });
const MEDICINE = 'cab_paracetamol';

const aBatch = (batch: Partial<CabinetBatch>) => aCabinetBatch({ packSize: 10, ...batch });

/** Opens the editor of the family's first medicine, or of a new one. */
async function anEditor(
  cabinetMedicines: CabinetMedicine[] = [],
  { signedIn = false, ...family }: Partial<AppSnapshot> & { signedIn?: boolean } = {},
) {
  const { store, services, saved } = await createTestStore(aSnapshot({ cabinetMedicines, ...family }), {
    state: signedIn ? { authMode: 'authenticated', session: aSession() } : {},
  });
  const server = {
    uploadMedicinePhoto: vi.fn<KalvioApiClient['uploadMedicinePhoto']>(async () =>
      answer({ photoUrl: '/v1/medicines/photos/new' }),
    ),
    deleteMedicinePhoto: vi.fn<KalvioApiClient['deleteMedicinePhoto']>(async () => answer({})),
    contributeMedicine: vi.fn<KalvioApiClient['contributeMedicine']>(async () => answer({})),
  };
  const save = createMedicineSaver({ getState: store.getState, server });
  const medicine = cabinetMedicines.at(0);
  const opened = seedForm(medicine, readPrefill({}));
  return {
    store,
    services,
    server,
    saved,
    save: (entered: Partial<EditorForm>) => save({ ...opened, ...entered }, medicine?.id ?? 'new'),
    medicines: () => store.getState().snapshot.cabinetMedicines,
  };
}

it('proposes one millilitre of an injection, as the wizard does', async () => {
  const { save, medicines } = await anEditor();
  await save({ name: 'B12', form: 'INJECTION', defaultDoseUnit: 'ML' });
  expect(medicines()).toMatchObject([{ defaultDoseAmount: 1 }]);
});

it('adds a medicine with what was entered and nothing else', async () => {
  const { save, saved } = await anEditor();
  const outcome = await save({
    name: ' Nurofen ',
    composition: 'ibuprofen',
    form: 'SYRUP',
    defaultDoseUnit: 'ML',
    packSizeText: '100',
    remainingText: '62,5',
    expiryDateIso: '2027-05-31',
  });
  expect(outcome).toEqual({ toast: 'edit.toasts.added' });
  const { snapshot } = await saved();
  const [{ activeConsumers: _none, ...medicine }] = snapshot!.cabinetMedicines;
  expect(medicine).toStrictEqual({
    id: expect.stringMatching(/^cab_[0-9a-f]{8}$/),
    name: 'Nurofen',
    composition: 'ibuprofen',
    inn: 'ibuprofen',
    note: null,
    photoUrl: null,
    photoBase64: null,
    form: 'SYRUP',
    defaultDoseAmount: 5,
    defaultDoseUnit: 'ML',
    remainingUnits: 62.5,
    packSize: 100,
    expiryDateIso: '2027-05-31',
    batchNumber: null,
    openedDateIso: null,
    gtin: null,
    inShoppingList: false,
    replenishedToday: false,
    isArchived: false,
    storageCondition: 'ROOM',
    ownerMemberIds: [],
    visibility: 'SHARED',
    privateOwnerMemberId: null,
    exclusiveToOwner: false,
    packAccountingMode: 'UNITS',
    packCyclePreset: 'NONE',
    activeUnitsPerPack: null,
    placeboUnitsPerPack: null,
    pauseDaysAfterPack: null,
  });
});

it('starts a medicine counted in whole packs with sealed ones', async () => {
  const { save, medicines } = await anEditor();
  await save({
    name: 'Yasmin',
    exclusiveToOwner: true,
    packAccountingMode: 'WHOLE_PACKS',
    packCyclePreset: 'CYCLE_21_7',
    packSizeText: '21',
    remainingText: '5',
    initialPackCount: 3,
    batchNumber: 'L1',
  });
  expect(medicines()).toMatchObject([
    { remainingUnits: 63, packSize: 21, ownerMemberIds: ['member_anna'], replenishedToday: false },
  ]);
  const sealed = { packStatus: 'SEALED', remainingUnits: 21, packSize: 21, batchNumber: 'L1' };
  expect(medicines()[0].batches).toMatchObject([sealed, sealed, sealed]);
});

it('lets everybody add a medicine, privately without a right to the shared cabinet', async () => {
  const misha = aMember({ id: 'misha', role: 'MEMBER_WITH_DEVICE' });
  const { save, medicines } = await anEditor([], {
    members: [misha],
    familySettings: { cabinetEditPolicy: 'ORGANIZER_AND_HELPERS' },
  });
  await save({ name: 'Nurofen' });
  expect(medicines()).toMatchObject([
    { visibility: 'PRIVATE', privateOwnerMemberId: 'misha', ownerMemberIds: [] },
  ]);
});

it('keeps of a medicine what its form does not know, and the stock as it is by now', async () => {
  const fromNewerVersion = {
    ...aMedicine({ isArchived: true, ownerMemberIds: ['anna', 'misha'] }),
    barrel: 7,
  };
  const { store, save, medicines } = await anEditor([{ ...fromNewerVersion, strengthText: '500 mg' }], {
    medications: [aCourse()],
    intakeSlots: [],
  });
  await store.getState().adjustCabinetStock(MEDICINE, 29);
  expect(await save({ note: 'Top shelf', strengthText: '' })).toEqual({ toast: 'edit.toasts.updated' });
  expect(medicines()).toMatchObject([
    {
      barrel: 7,
      note: 'Top shelf',
      remainingUnits: 29,
      isArchived: false,
      ownerMemberIds: ['anna', 'misha'],
      activeConsumers: [{ courseId: 'course_paracetamol' }],
    },
  ]);
  expect(medicines()[0]).not.toHaveProperty('strengthText');
});

it.each([
  ['another unit', { defaultDoseAmount: 100, defaultDoseUnit: 'MG' }, { defaultDoseUnit: 'TABLET' }, 1],
  ['another form', { defaultDoseAmount: 2 }, { form: 'INJECTION', defaultDoseUnit: 'ML' }, 1],
  ['the same unit', { defaultDoseAmount: 2 }, {}, 2],
] as const)('keeps the usual dose sensible with %s', async (_case, stored, entered, dose) => {
  const { save, medicines } = await anEditor([aMedicine(stored)]);
  await save(entered);
  expect(medicines()).toMatchObject([{ defaultDoseAmount: dose }]);
});

it.each<[string, Partial<CabinetBatch>[], Partial<EditorForm>, Partial<CabinetBatch>[]]>([
  [
    'every batch that had the old date',
    [{ expiryDateIso: '2026-01-31' }, { expiryDateIso: '2026-01-31' }, { expiryDateIso: '2027-01-31' }],
    { expiryDateIso: '2026-06-30' },
    [{ expiryDateIso: '2026-06-30' }, { expiryDateIso: '2026-06-30' }, { expiryDateIso: '2027-01-31' }],
  ],
  [
    'stock that was not there before',
    [{ expiryDateIso: '2024-06-30', batchNumber: 'OLD', remainingUnits: 0 }],
    { remainingText: '10', remainingTyped: true, expiryDateIso: '2027-01-31' },
    [{ expiryDateIso: '2027-01-31', remainingUnits: 10 }],
  ],
  [
    'all stock that was not there before a scan',
    [{ expiryDateIso: '2024-06-30', remainingUnits: 0 }, { remainingUnits: 0 }],
    { remainingText: '20', remainingTyped: true, expiryDateIso: '2027-01-31', isDateScanned: true },
    [{ expiryDateIso: '2027-01-31' }, { expiryDateIso: '2027-01-31' }],
  ],
  [
    'the one batch that was opened',
    [{ expiryDateIso: '2027-01-31' }, { expiryDateIso: '2026-01-31' }],
    { openedDateIso: '2025-03-01' },
    [{ openedDateIso: null }, { openedDateIso: '2025-03-01' }],
  ],
  [
    'none whose label was left alone',
    [{ batchNumber: 'A' }, { batchNumber: 'B' }],
    { note: 'x' },
    [{ batchNumber: 'A' }, { batchNumber: 'B' }],
  ],
])('writes an edited label into %s', async (_case, stored, entered, expected) => {
  const batches = stored.map((batch, index) => aBatch({ id: `batch_${index}`, ...batch }));
  const { save, medicines } = await anEditor([aMedicine({ batches, packSize: 10 })]);
  await save(entered);
  expect(medicines()[0].batches).toMatchObject(expected);
  const shown = { expiryDateIso: entered.expiryDateIso, openedDateIso: entered.openedDateIso };
  expect(medicines()[0]).toMatchObject(JSON.parse(JSON.stringify(shown)));
});

it.each([
  [
    'the new one',
    '2025-04-30',
    'NEW',
    { batchNumber: 'OLD' },
    { expiryDateIso: '2025-04-30', batchNumber: 'NEW' },
  ],
  [
    'the old one',
    '2025-04-05',
    'OLD-1',
    { batchNumber: 'OLD-1' },
    { expiryDateIso: null, batchNumber: null },
  ],
])('a scan of %s leaves the old package its date beside one that was bought without', async (...row) => {
  const [, prefillExpiry, prefillBatch, old, bought] = row;
  const dated = { expiryDateIso: '2025-04-05', batchNumber: 'OLD' };
  const medicine = aMedicine({ batches: [dated, { id: 'bought' }].map(aBatch), packSize: 10 });
  const { save, medicines } = await anEditor([medicine]);
  const scan = readPrefill({ prefillExpiry, prefillBatch });
  await save(withScan(seedForm(medicine, scan), scan, false));
  const { expiryDateIso } = dated;
  expect(medicines()[0]).toMatchObject({ expiryDateIso, batches: [{ expiryDateIso, ...old }, bought] });
});

it.each([null, '2025-04-05'])(
  'a scan corrects the day of a package whose month was typed, and leaves the one with the date %s',
  async (date) => {
    const batches = [{ expiryDateIso: date }, { id: 'typed', expiryDateIso: '2025-06-01' }].map(aBatch);
    const medicine = aMedicine({ batches, packSize: 10 });
    const { save, medicines } = await anEditor([medicine]);
    const scan = readPrefill({ prefillExpiry: '2025-06-30', prefillBatch: 'A' });
    await save(withScan(seedForm(medicine, scan), scan, false));
    expect(medicines()[0].batches).toEqual([
      batches[0],
      { ...batches[1], expiryDateIso: '2025-06-30', batchNumber: 'A' },
    ]);
  },
);

it('lets the only batch grow with the pack size', async () => {
  const { save, medicines } = await anEditor([
    aMedicine({ batches: [aBatch({ remainingUnits: 8 })], packSize: 10 }),
  ]);
  await save({ packSizeText: '20', remainingText: '24', remainingTyped: true });
  expect(medicines()).toMatchObject([
    { packSize: 20, remainingUnits: 24, batches: [{ packSize: 24, remainingUnits: 24 }] },
  ]);
});

it('adds a medicine once, although its first save failed', async () => {
  const { save, services, medicines, saved } = await anEditor();
  vi.spyOn(services.storage, 'saveChanges').mockRejectedValueOnce(new Error('disk full'));
  await expect(save({ name: 'Nurofen' })).rejects.toThrow('disk full');
  await save({ name: 'Nurofen Forte' });
  expect(medicines()).toMatchObject([{ name: 'Nurofen Forte' }]);
  expect((await saved()).snapshot?.cabinetMedicines).toHaveLength(1);
});

const photo = { photoBase64: 'data:image/jpeg;base64,AAAA', photoChanged: true };
const withServerPhoto = aMedicine({ photoUrl: '/v1/medicines/photos/old' });

it('puts a new photo in the place of the old one on the server', async () => {
  const { save, server, medicines } = await anEditor([withServerPhoto], { signedIn: true });
  await save({ ...photo, gtin: '4602565019284', composition: 'x'.repeat(121), packSizeText: '20' });
  expect(server.uploadMedicinePhoto).toHaveBeenCalledExactlyOnceWith('access-1', {
    gtin: '4602565019284',
    tradeName: 'Paracetamol',
    photoBase64: photo.photoBase64,
  });
  expect(medicines()).toMatchObject([
    { photoUrl: '/v1/medicines/photos/new', photoBase64: photo.photoBase64 },
  ]);
  expect(server.deleteMedicinePhoto).toHaveBeenCalledExactlyOnceWith('access-1', 'old');
  expect(server.contributeMedicine).toHaveBeenCalledExactlyOnceWith('access-1', {
    gtin: '4602565019284',
    name: 'Paracetamol',
    formType: 'TABLET',
    formDescription: '',
    composition: 'x'.repeat(121),
    packSize: 20,
  });
});

it('leaves the photo on the server when the new one does not get there, or the store refuses', async () => {
  const offline = await anEditor([withServerPhoto], { signedIn: true });
  offline.server.uploadMedicinePhoto.mockResolvedValue({ ok: false, kind: 'network', message: 'offline' });
  await offline.save(photo);
  expect(offline.medicines()).toMatchObject([
    { photoUrl: withServerPhoto.photoUrl, photoBase64: photo.photoBase64 },
  ]);
  expect(offline.server.deleteMedicinePhoto).not.toHaveBeenCalled();

  const child = aMember({ role: 'CHILD_NO_DEVICE', hasOwnDevice: false });
  const refused = await anEditor([withServerPhoto], { signedIn: true, members: [child] });
  expect(await refused.save({ photoUrl: '' })).toBeNull();
  expect(refused.server.deleteMedicinePhoto).not.toHaveBeenCalled();

  const removed = await anEditor([withServerPhoto], { signedIn: true });
  await removed.save({ photoUrl: '', gtin: '1234567' });
  expect(removed.medicines()).toMatchObject([{ photoUrl: null, photoBase64: null }]);
  expect(removed.server.deleteMedicinePhoto).toHaveBeenCalledOnce();
  expect(removed.server.contributeMedicine).not.toHaveBeenCalled();
});
