import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { KalvioApiClient } from '@/data/server/kalvioApi';
import { resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import type { ShoppingItem } from '@/domain/records/cabinet';
import type { RecordVisibility } from '@/domain/records/enumerations';
import { aCourse, aMedicine, FIRST_DAY } from '../../../tests/fixtures/smallFamily';
import { accountIdentityOf } from '../session/accountIdentity';
import { createTestDevices, type TestDevice } from '../testing/createTestDevices';

/* Anna keeps a medicine to herself. Ben must not read its name on the family's shopping list. */

const NAME = 'Sertraline';
const MEDICINE = 'cab_own';

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${FIRST_DAY}T07:55`), toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

const anEntry = (overrides: Partial<ShoppingItem>): Omit<ShoppingItem, 'id'> => ({
  name: NAME,
  form: 'TABLET',
  packSize: 30,
  packCount: 1,
  memberIds: [],
  reason: 'MANUAL',
  isPurchased: false,
  isTransferred: false,
  ...overrides,
});

const listOf = (device: TestDevice) => device.state().snapshot.shoppingItems;

async function aFamily() {
  const { server, startDevice } = await createTestDevices();
  const anna = await startDevice('anna@example.org');
  await anna.act((store) => store.updateFamilySettings({ autoAddLowStockToShopping: true }));
  await anna.synchronise();
  const client = new KalvioApiClient('http://server.test', (url, init) =>
    server.handle(new Request(url, init)),
  );
  const invite = await client.createFamilyInvite(
    server.signIn('anna@example.org').accessToken ?? '',
    'MEMBER',
  );
  if (!invite.ok) throw new Error(invite.message);
  const ben = await startDevice('ben@example.org');
  await ben.act((store) => store.acceptFamilyInvite(invite.data.inviteUrl));
  async function synchronise() {
    for (const device of [anna, ben, anna, ben]) await device.synchronise();
  }
  await synchronise();
  const memberId =
    resolveCurrentUserMember(anna.state().snapshot.members, accountIdentityOf(anna.state()))?.id ?? '';

  return {
    anna,
    ben,
    startDevice,
    synchronise,
    keep: (visibility: RecordVisibility) =>
      anna.act((store) =>
        store.upsertCabinetMedicine(
          aMedicine({
            id: MEDICINE,
            name: NAME,
            remainingUnits: 3,
            visibility,
            privateOwnerMemberId: visibility === 'PRIVATE' ? memberId : null,
          }),
        ),
      ),
    addPrivateCourse() {
      const { id: _, ...course } = aCourse({
        name: NAME,
        memberId,
        visibility: 'PRIVATE',
        cabinetMedicineId: null,
      });
      return anna.act((store) => store.addCourse(course));
    },
    async expectNothingShared() {
      await synchronise();
      expect(JSON.stringify(ben.state().snapshot)).not.toContain(NAME);
      const shared = server.data.spaces.flatMap(({ vault }) => Object.values(vault.entities));
      expect(JSON.stringify(shared.filter(({ deleted }) => !deleted))).not.toContain(NAME);
    },
  };
}

type Family = Awaited<ReturnType<typeof aFamily>>;

it.each<[name: string, list: (family: Family) => Promise<void>, unitsAfterwards: number]>([
  [
    'by hand',
    async ({ anna, keep }) => {
      await keep('PRIVATE');
      await anna.act((store) => store.addShoppingItem(anEntry({ cabinetMedicineId: MEDICINE })));
    },
    33,
  ],
  [
    'as it runs low',
    async ({ anna, keep, addPrivateCourse }) => {
      await keep('PRIVATE');
      await addPrivateCourse();
      await anna.act((store) => store.markSlotTaken(anna.state().snapshot.intakeSlots[0].id));
    },
    32,
  ],
  [
    'before it was made private',
    async ({ anna, ben, keep, synchronise }) => {
      await keep('SHARED');
      await anna.act((store) => store.addShoppingItem(anEntry({ cabinetMedicineId: MEDICINE })));
      await synchronise();
      expect(listOf(ben)).toHaveLength(1);
      await keep('PRIVATE');
    },
    33,
  ],
  [
    'for a private course without a card',
    async ({ anna, addPrivateCourse }) => {
      const medicationId = await addPrivateCourse();
      await anna.act((store) => store.addShoppingItem(anEntry({ medicationId })));
    },
    30,
  ],
])('what is listed %s stays with Anna, who buys it', async (_name, list, remainingUnits) => {
  const family = await aFamily();
  const { anna, ben, expectNothingShared } = family;
  await list(family);
  await ben.act((store) => store.addShoppingItem(anEntry({ name: 'Plasters' })));
  await expectNothingShared();
  await anna.restart();
  expect(listOf(anna).map(({ name }) => name)).toEqual(['Plasters', NAME]);

  await anna.act((store) => store.transferShoppingToCabinet(listOf(anna)[1].id));
  await expectNothingShared();
  const [medicine] = anna.state().snapshot.cabinetMedicines;
  expect(medicine).toMatchObject({ remainingUnits, visibility: 'PRIVATE' });

  await anna.act((store) => store.deleteCabinetMedicine(medicine.id));
  await expectNothingShared();
});

it.each(['Ben', 'her tablet'])(
  'an entry by %s, unheard of when the medicine is hidden, goes too',
  async (by) => {
    const { ben, keep, startDevice, synchronise, expectNothingShared } = await aFamily();
    await keep('SHARED');
    await synchronise();
    const other = by === 'Ben' ? ben : await startDevice('anna@example.org');
    await other.act((store) => store.addShoppingItem(anEntry({ cabinetMedicineId: MEDICINE })));
    await other.synchronise();
    await keep('PRIVATE');
    await expectNothingShared();
  },
);

it('an entry stays private when its medicine is deleted on Anna’s other device', async () => {
  const { anna, keep, startDevice, expectNothingShared } = await aFamily();
  await keep('PRIVATE');
  await anna.act((store) => store.addShoppingItem(anEntry({ cabinetMedicineId: MEDICINE })));
  await anna.synchronise();
  const tablet = await startDevice('anna@example.org');
  await tablet.synchronise();
  await tablet.act((store) => store.deleteCabinetMedicine(MEDICINE));
  await tablet.synchronise();

  await anna.synchronise();
  expect(anna.state().snapshot.cabinetMedicines).toEqual([]);
  await anna.act((store) => store.toggleShoppingPurchased(listOf(anna)[0].id));
  await expectNothingShared();
});

it('the family sees the entry again when the medicine is shared again', async () => {
  const { anna, ben, keep, synchronise, expectNothingShared } = await aFamily();
  await keep('SHARED');
  await anna.act((store) => store.addShoppingItem(anEntry({ cabinetMedicineId: MEDICINE })));
  await synchronise();
  await keep('PRIVATE');
  await expectNothingShared();
  await keep('SHARED');
  await synchronise();
  expect([listOf(anna), listOf(ben)]).toMatchObject([[{ name: NAME }], [{ name: NAME }]]);
});

it.each(['PRIVATE', 'SHARED'] as const)(
  'a %s purchase counts when it is put away during a pull',
  async (visibility) => {
    const { anna, keep, synchronise } = await aFamily();
    await keep(visibility);
    await anna.act((store) => store.addShoppingItem(anEntry({ cabinetMedicineId: MEDICINE })));
    await synchronise();
    await anna.act((store) =>
      Promise.all([store.syncNow(), store.transferShoppingToCabinet(listOf(anna)[0].id)]),
    );
    await synchronise();
    expect(anna.state().snapshot.cabinetMedicines).toMatchObject([{ remainingUnits: 33 }]);
  },
);
