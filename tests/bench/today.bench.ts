import { calculateDayProgress } from '@/domain/intakes/dayProgress';
import { resolveTodayFocusMemberIds } from '@/domain/members/access';
import { findLowStockMedicine } from '@/features/today/panels/lowStock';
import {
  findNextSlot,
  groupDaySlots,
  listDayCareEvents,
  listDaySlots,
  listNearSlots,
  listPrnCourses,
} from '@/features/today/todayDay';
import { groupTodayMembers, shownMemberIds } from '@/features/today/todayMembers';
import { weekIndicators } from '@/features/today/week/weekIndicators';
import { createLargeFamily, LARGE_FAMILY_NOW } from '../fixtures/largeFamily';
import { bench } from './measure';

const TODAY = '2025-07-01';
const family = createLargeFamily({ todayIso: TODAY });

/** Everything that Today shows of the day, with everyone in it. */
function describeDay() {
  const { members, medications, cabinetMedicines, careEvents, familySettings } = family;
  const [currentUser] = members;
  const medsById = new Map(medications.map((course) => [course.id, course]));
  const membersById = new Map(members.map((member) => [member.id, member]));
  const { visible } = groupTodayMembers(currentUser, members, medications);
  const focus = { preset: 'CUSTOM', customMemberIds: members.map(({ id }) => id) } as const;
  const focusIds = resolveTodayFocusMemberIds(currentUser, members, focus, medications);
  const shown = shownMemberIds('FOCUS', currentUser, focusIds, visible);

  const audience = { currentUser, shownMemberIds: shown, medsById, membersById };
  const nearSlots = listNearSlots(family.intakeSlots, TODAY, TODAY);
  const daySlots = listDaySlots(nearSlots, TODAY, audience);
  const progress = calculateDayProgress(daySlots, medsById, LARGE_FAMILY_NOW, TODAY, TODAY);
  return [
    groupDaySlots(daySlots),
    findNextSlot(daySlots, progress),
    listPrnCourses(medications, TODAY, TODAY, audience),
    listDayCareEvents(careEvents, TODAY, TODAY, shown),
    weekIndicators([TODAY], nearSlots, audience),
    findLowStockMedicine(currentUser, cabinetMedicines, medications, members, familySettings, TODAY),
  ];
}

bench('Today', [{ name: "a day's view model", prepare: () => describeDay, runs: 100 }]);
