import { addDays } from '@/core/dates';
import { extendSnapshotRollingSlots } from '@/store/intakes/rollingSlots';
import { createTestStore } from '@/store/testing/createTestStore';
import { createLargeFamily, LARGE_FAMILY_NOW } from '../fixtures/largeFamily';
import { bench } from './measure';

const TODAY = '2025-07-01';
const family = createLargeFamily({ todayIso: TODAY });

bench('Store', [
  {
    name: 'mark an intake until the new state stands',
    async prepare() {
      const { store, services } = await createTestStore(family);
      // Saving comes later and is measured by itself.
      services.storage.saveChanges = () => new Promise(() => {});
      const openIds = family.intakeSlots.filter(({ status }) => status === 'UPCOMING').map(({ id }) => id);
      return () => {
        store.getState().markSlotTaken(openIds.pop() ?? '');
      };
    },
  },
  {
    name: 'eight days of new slots',
    prepare() {
      const past = family.intakeSlots.filter(({ dateIso }) => dateIso < TODAY);
      const yesterday = { ...family, intakeSlots: past };
      return () => extendSnapshotRollingSlots(yesterday, TODAY, 8, LARGE_FAMILY_NOW);
    },
  },
  {
    name: 'roll a planned week forward by a day',
    prepare: () => () => extendSnapshotRollingSlots(family, addDays(TODAY, 1), 8, LARGE_FAMILY_NOW),
  },
]);
