import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { getActiveLocale, syncI18nLocale } from '@/core/texts';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import { createLargeFamily } from '../../../tests/fixtures/largeFamily';
import {
  aCourse,
  aMedicine,
  aMember,
  aSlot,
  aSnapshot,
  FIRST_DAY,
} from '../../../tests/fixtures/smallFamily';
import { resolveStoreViewer } from '../storeHelpers';
import type { StoreData } from '../storeState';
import { aSession } from '../testing/aSession';
import { createTestDevices } from '../testing/createTestDevices';
import { addStockedCourse, courseOn, createTestFamily, settle } from '../testing/createTestFamily';
import { createTestStore } from '../testing/createTestStore';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T12:00`), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  syncI18nLocale('en');
});

it('restores a whole family from its backup', async () => {
  const family = createLargeFamily({ slots: 2000 });
  const { store: old } = await createTestStore(family);
  const backup = old.getState().exportLocalJson();
  expect(backup).toMatch(/^{\n {2}"schemaVersion": 3,\n {2}"language": "EN",\n/);
  const { store, saved, restart } = await createTestStore(aSnapshot());
  store.getState().setSelectedMemberFilter('member_anna');

  expect(await store.getState().importLocalJson(backup)).toBe(true);

  expect(store.getState()).toMatchObject({
    toastMessage: 'Backup restored successfully',
    todayQuickFilter: 'FOCUS',
    selectedMemberFilterId: null,
  });
  const scheduleEncoded = expect.any(String);
  const expected = {
    ...family,
    medications: family.medications.map((course) => ({ ...course, scheduleEncoded })),
    achievementUnlocks: {},
  };
  const { snapshot, outbox } = await saved();
  expect(snapshot).toEqual(expected);
  expect(outbox).toMatchObject([{ entityType: 'settings', entityId: 'import_restore', operation: 'UPSERT' }]);
  expect((await restart()).getState().snapshot).toMatchObject({ members: family.members });
});

it('the backup of a phone that was silenced leaves this one ringing', async () => {
  const { reminderSettings } = aSnapshot();
  const restoredWith = async (changes: Partial<typeof reminderSettings>) => {
    const { store: old } = await createTestStore(
      aSnapshot({ reminderSettings: { ...reminderSettings, ...changes } }),
    );
    const { store } = await createTestStore(aSnapshot());
    await store.getState().importLocalJson(old.getState().exportLocalJson());
    return store.getState().snapshot.reminderSettings;
  };
  expect(await restoredWith({ enabled: false, sound: 'BELL' })).toMatchObject({
    enabled: true,
    sound: 'BELL',
  });
  expect(await restoredWith({ sound: 'SILENT' })).toEqual(reminderSettings);
});

it.each([
  ['a text that is no JSON', '{"members":'],
  ['a list', '[{"id":"member_anna"}]'],
  ['nothing', 'null'],
  ['no members', '{"members":[],"medications":[{"id":"course_1"}]}'],
  ['members that are none', '{"members":[null,5,{"name":"Anna"}]}'],
])('changes nothing for %s', async (_, text) => {
  const family = aSnapshot();
  const { store } = await createTestStore(family);
  expect(await store.getState().importLocalJson(text)).toBe(false);
  expect(store.getState()).toMatchObject({ snapshot: family, outbox: [], toastMessage: null });
});

it('completes records that were cut short or edited by hand', async () => {
  const backup = {
    members: [{ id: 'a' }, { id: 'b', name: 5, role: null, color: 'green' }],
    cabinetMedicines: [{ id: 'm', name: 'Zinc', batches: [null, { id: 'batch' }], activeConsumers: 'none' }],
    medications: [
      { id: 'c', name: 'Zinc' },
      null,
      { id: 'd', schedule: { kind: 'EVERY_N_HOURS', intervalHours: 24, startTime: 5 } },
    ],
    intakeSlots: [{ id: 's' }],
    shoppingItems: [{ id: 'i' }],
    careEvents: [{ id: 'e' }],
    weightRecords: [{ id: 'w' }],
    reminderSettings: { quietStartHour: 'late', repeatAfterMinutes: null },
  };
  const { store, restart } = await createTestStore(aSnapshot());

  expect(await store.getState().importLocalJson(JSON.stringify(backup))).toBe(true);

  const { snapshot } = (await restart()).getState();
  expect(snapshot).toMatchObject({
    language: 'RU',
    members: [
      { id: 'a', name: '', role: 'ORGANIZER', hasOwnDevice: true, initials: '' },
      { id: 'b', name: '', color: 'green' },
    ],
    cabinetMedicines: [{ remainingUnits: 0, batches: [{ packSize: 1 }], activeConsumers: [] }],
    medications: [{ memberId: '', status: 'ACTIVE', schedule: { kind: 'PRN' } }, { id: 'd' }],
    shoppingItems: [{ memberIds: [] }],
    careEvents: [{ title: '' }],
    weightRecords: [{ weightKg: 0 }],
    reminderSettings: { quietStartHour: 22, repeatAfterMinutes: null },
  });
  expect(snapshot.intakeSlots[0]).toMatchObject({ id: 's', dateIso: '' });
  const planned = snapshot.intakeSlots.filter((slot) => slot.medicationId === 'd');
  expect(planned.map((slot) => slot.scheduledTimeIso)).toEqual(Array(8).fill('08:00'));
});

it('keeps the family when the restored one cannot be written', async () => {
  const family = aSnapshot({ cabinetMedicines: [aMedicine()] });
  const { store, services, saved } = await createTestStore(family);
  const backup = JSON.stringify(aSnapshot({ spaceName: 'Restored' }));
  vi.spyOn(services.storage, 'saveChanges').mockRejectedValueOnce(new Error('disk full'));

  expect(await store.getState().importLocalJson(backup)).toBe(false);
  expect(store.getState()).toMatchObject({ snapshot: family, outbox: [], toastMessage: null });

  await store.getState().setThemeMode('DARK');
  expect((await saved()).snapshot).toEqual({ ...family, themeMode: 'DARK' });
});

it('finds the signed-in user in a backup, plans its coming days, and speaks its language', async () => {
  const ben = aMember({ id: 'member_ben', name: 'Ben' });
  const anna = aMember({ contact: 'anna@example.com', isCurrentUser: false });
  const backup = aSnapshot({
    language: 'KK',
    members: [ben, anna],
    medications: [aCourse()],
    intakeSlots: [aSlot({ dateIso: '2025-01-01', status: 'TAKEN' })],
  });
  const { store, services, restart } = await createTestStore(aSnapshot(), {
    state: { authMode: 'authenticated', session: aSession(), lastSyncedMs: 1 },
  });
  await services.secureStorage.saveSession(aSession());

  expect(await store.getState().importLocalJson(JSON.stringify(backup))).toBe(true);

  const { snapshot } = (await restart()).getState();
  expect(snapshot.members).toMatchObject([
    { id: 'member_ben', isCurrentUser: false },
    { id: 'member_anna', isCurrentUser: true, accountUserId: 'user_anna' },
  ]);
  expect(snapshot.intakeSlots).toHaveLength(1 + 8);
  expect([snapshot.language, getActiveLocale()]).toEqual(['KK', 'kk']);
});

it.each([
  ['who made it', 'anna@example.net', 'member_anna'],
  ['the member with his address', 'ben@example.org', 'member_ben'],
])('takes the user for %s in a backup from a former account', async (_, address, memberId) => {
  const backup = aSnapshot({
    members: [
      aMember({ id: 'member_dad', name: 'Dad', role: 'MEMBER_WITH_DEVICE', isCurrentUser: false }),
      aMember({ accountUserId: 'former_anna', contact: 'anna@example.org' }),
      aMember({
        id: 'member_ben',
        name: 'Ben',
        accountUserId: 'former_ben',
        contact: 'ben@example.org',
        isCurrentUser: false,
      }),
    ],
    medications: [aCourse({ memberId, visibility: 'PRIVATE' })],
  });
  const { startDevice } = await createTestDevices();
  const phone = await startDevice(address);

  expect(await phone.state().importLocalJson(JSON.stringify(backup))).toBe(true);
  await phone.synchronise();

  for (const device of [phone, await startDevice(address)]) {
    expect(resolveStoreViewer(device.state())?.id).toBe(memberId);
    expect(device.state().snapshot.medications).toMatchObject([{ memberId }]);
  }
});

it('refuses a restore for as long as another account is in the family, even one not heard of yet', async () => {
  const { server, startDevice } = await createTestDevices();
  const anna = await startDevice('anna@example.org');
  const ben = await startDevice('ben@example.org');
  const backup = ben.state().exportLocalJson();
  await anna.act((store) => store.upsertCabinetMedicine(aMedicine()));
  await anna.synchronise();
  const client = new KalvioApiClient('http://server.test', (url, init) =>
    server.handle(new Request(url, init)),
  );
  const invite = await client.createFamilyInvite(anna.state().session?.accessToken ?? '');
  await ben.act((store) => store.acceptFamilyInvite(invite.ok ? invite.data.token : ''));

  for (const phone of [anna, ben]) {
    expect(await phone.act((store) => store.previewRestore(backup))).toBe('sharedFamily');
    expect(await phone.act((store) => store.importLocalJson(backup))).toBe(false);
    expect(phone.state().toastMessage).toContain('share with another account');
    await phone.synchronise();
    expect(phone.state().snapshot.cabinetMedicines).toHaveLength(1);
  }

  await ben.act((store) => store.leaveFamilyGroup());
  expect(await anna.act((store) => store.previewRestore(backup))).toBe('replacesRecords');
});

it('who restores the family he has left does not become its organizer', async () => {
  const { anna, ben, startDevice } = await createTestFamily();
  await addStockedCourse(anna, { name: 'Hers', memberId: resolveStoreViewer(anna.state())?.id ?? '' });
  await settle(anna, ben);
  const backup = ben.state().exportLocalJson();
  const tablet = await startDevice('ben@example.org');
  await ben.state().leaveFamilyGroup();
  await settle(tablet);
  await tablet.state().upsertCabinetMedicine(aMedicine());
  await settle(tablet);

  await ben.state().importLocalJson(backup);
  await settle(ben, tablet);
  const [hers] = ben.state().snapshot.medications;
  expect(hers.memberId).not.toBe(resolveStoreViewer(ben.state())?.id);
});

it('who goes on without an account, with the backup that he saved as a guest, can lead his family', async () => {
  const { ben } = await createTestFamily();
  const backup = ben.state().exportLocalJson();
  await ben.state().logout();
  await ben.state().continueLocally('Ben');
  await ben.state().importLocalJson(backup);
  expect(await ben.state().addMember(aMember({ name: 'Mia' }))).not.toBe('');
});

it('finds the family from before the sign-in, which a sign-out would erase', async () => {
  const { store } = await createTestStore(aSnapshot({ cabinetMedicines: [aMedicine({ name: 'Aspirin' })] }));
  await store.getState().setThemeMode('DARK');
  expect(await store.getState().readFormerFamily()).toBeNull();
  await store.getState().setAuthenticatedSession(aSession());
  const family = await store.getState().readFormerFamily();
  expect(family?.cabinetMedicines).toMatchObject([{ name: 'Aspirin' }]);
  expect(store.getState().exportLocalJson(family ?? undefined)).toContain('Aspirin');
});

const signedIn = { authMode: 'authenticated', session: aSession(), lastSyncedMs: 1 } as const;
const withBen = aSnapshot({ members: [aMember(), aMember({ id: 'member_ben', accountUserId: 'user_ben' })] });

it.each<[string, Partial<StoreData>, string]>([
  ['an empty family', {}, 'replacesNothing'],
  [
    'a family with a medicine',
    { snapshot: aSnapshot({ cabinetMedicines: [aMedicine()] }) },
    'replacesRecords',
  ],
  ['a family with more members, without an account', { snapshot: withBen }, 'replacesRecords'],
  ['an account of its own', { ...signedIn, syncScopeId: 'solo:user_anna' }, 'replacesNothing'],
  ['a family in which another account has a member', { ...signedIn, snapshot: withBen }, 'sharedFamily'],
  ['a joined family that has not arrived yet', { ...signedIn, syncScopeId: 'group:g1' }, 'sharedFamily'],
])('tells without the server what a restore would do to %s', async (_, state, outlook) => {
  const { store } = await createTestStore(aSnapshot(), { state });
  expect(await store.getState().previewRestore(JSON.stringify(aSnapshot()))).toBe(outlook);
  expect(await store.getState().previewRestore('{}')).toBe('noBackup');
});

it('restores nothing into an account whose family is still on its way, and then asks', async () => {
  const { startDevice } = await createTestDevices();
  const old = await startDevice('anna@example.org');
  const courseId = await addStockedCourse(old, { memberId: resolveStoreViewer(old.state())?.id ?? '' });
  await old.synchronise();

  const phone = await startDevice();
  const backup = phone.state().exportLocalJson(aSnapshot({ medications: [aCourse()] }));
  phone.network.state = 'is away';
  await phone.signIn('anna@example.org');
  expect(await phone.state().previewRestore(backup)).toBe('unheard');
  expect(await phone.state().importLocalJson(backup)).toBe(false);
  expect(phone.state().toastMessage).toBe('No network');

  phone.network.state = 'works';
  expect(await phone.state().previewRestore(backup)).toBe('replacesRecords');
  await settle(phone, old);
  for (const device of [old, phone]) expect(courseOn(device, courseId)).toBeDefined();
});
