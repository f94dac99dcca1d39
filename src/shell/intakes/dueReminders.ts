import { nowTimeHHmm, todayIso } from '@/core/dates';
import { tCore } from '@/core/texts';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import { canViewerMarkSlot } from '@/domain/members/access';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { formatDoseLabel, getMealLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { extractCareEventIdFromAlarm, isCareSlotId } from '@/notifications/slotIdentifiers';
import { TEST_SLOT_ID } from '@/notifications/targets';
import type { IntakeDueEvent, NotificationLogEntry } from '@/notifications/types';
import { appState } from '@/platform/appState';
import { inBackground } from '@/store/inBackground';
import { awaitedMomentOf } from '@/store/reminders/liveBanner';
import { resolveStoreViewer, wakingDayIso } from '@/store/storeHelpers';
import type { ShellServices } from '../shellServices';
import { createRecentKeys, type RecentKeys } from './recentKeys';

const MINUTE_MS = 60_000;
/** Until then the alarm module has its chance to ring by itself. */
const FIRST_SECOND = 12;

interface DueIntake {
  slot: IntakeSlot;
  course: Course;
  member: FamilyMember;
  time: string;
}

/**
 * Shows an intake that is due now in the app: when the alarm module says so, and when it is silent or late.
 * Either way the banner comes once for each slot and time, and the inbox has one entry.
 */
export function createDueReminders({ getState, notifications }: ShellServices) {
  const seenDueBannerKeys = createRecentKeys();

  const record = (entry: NotificationLogEntry) =>
    inBackground(() => getState().recordReceivedNotification(entry));

  let heardAtMs = 0;

  /** Somebody else may have given the dose since the app was last looked at. What asks for it goes once that is heard. */
  function hearOthers() {
    heardAtMs = Date.now();
    // Each try would say again that the session has expired.
    if (getState().syncStatus !== 'auth_expired') inBackground(() => getState().syncNow());
  }

  function announce({ slot, course, member, time }: DueIntake, language: AppSnapshot['language']): void {
    seenDueBannerKeys.add(dueKey(slot.id, time));
    const doseLabel = formatDoseLabel(resolveSlotDoseAmount(course, slot), course.doseUnit, language);
    record({
      ...entryOfSlot(slot.id),
      severity: 'info',
      title: tCore('shell.intakeDueTitle', { ns: 'ui', lng: language, name: course.name }),
      body: tCore('shell.intakeDueBody', {
        ns: 'ui',
        lng: language,
        member: member.name,
        dose: doseLabel,
        time,
      }),
    });
    getState().queueLiveIntakeBanner({
      slotId: slot.id,
      medicationName: course.name,
      doseLabel,
      mealLabel: getMealLabel(course.mealRelation, language),
      memberName: member.name,
      scheduledTime: time,
      medicationForm: course.form,
    });
  }

  return {
    handleDueEvent(event: IntakeDueEvent): void {
      const { slotId, scheduledTime = '', medicationName = '', doseLabel = '', memberName = '' } = event;
      const isTest = slotId === TEST_SLOT_ID;
      if (!isTest) {
        record(entryOfEvent(event, getState().snapshot.language));
        hearOthers();
      }
      if (appState.current() !== 'active' || event.showFullScreenBanner === false) return;
      // The other phone's mark may have come a moment before the alarm could be taken back.
      if (awaitedMomentOf(getState().snapshot, slotId) === null) return;

      seenDueBannerKeys.add(dueKey(slotId, scheduledTime));
      getState().setLiveIntakeBanner({
        slotId,
        medicationName,
        doseLabel,
        mealLabel: event.mealLabel ?? '',
        memberName,
        scheduledTime,
        medicationForm: event.medicationForm ?? 'TABLET',
        isRepeat: event.isRepeat,
        isTest,
      });
    },

    checkDueForeground(): void {
      if (appState.current() !== 'active' || new Date().getSeconds() < FIRST_SECOND) return;
      const { snapshot, liveIntakeBanner } = getState();
      const now = { today: todayIso(), time: nowTimeHHmm() };
      const due = findDueIntakes(snapshot, now, resolveStoreViewer(getState()), seenDueBannerKeys);
      const isTimeToHear = Date.now() - heardAtMs >= MINUTE_MS && isAnyDoseOffered(snapshot, now);
      if (due.length > 0 || isTimeToHear) hearOthers();
      const { enabled, showFullScreenBanner, sound, systemSoundUri } = snapshot.reminderSettings;
      if (!enabled || showFullScreenBanner === false) return;

      // All of them now, also behind a banner: their minute is over before the first one is answered.
      for (const intake of due) announce(intake, snapshot.language);
      if (due.length > 0 && !liveIntakeBanner && sound !== 'SILENT') {
        inBackground(() => notifications.previewSound(sound, systemSoundUri));
      }
    },
  };
}

/** Somebody else may give it while the app lies open: it must not go on asking, nor allow a second one too early. */
function isAnyDoseOffered({ intakeSlots, medications }: AppSnapshot, now: Record<'today' | 'time', string>) {
  const present = `${now.today} ${now.time}`;
  const firstDay = wakingDayIso();
  return (
    medications.some(({ schedule, status }) => schedule?.kind === 'PRN' && status === 'ACTIVE') ||
    intakeSlots.some((slot) => {
      const dateIso = slotDate(slot);
      return dateIso >= firstDay && isOpenSlot(slot) && `${dateIso} ${slotTime(slot)}` <= present;
    })
  );
}

/** Gives the open intakes of this very minute that the viewer may mark and that were not shown yet. */
function findDueIntakes(
  { intakeSlots, medications, members }: Pick<AppSnapshot, 'intakeSlots' | 'medications' | 'members'>,
  { today, time }: { today: string; time: string },
  viewer: FamilyMember | undefined,
  shown: Pick<RecentKeys, 'has'>,
): DueIntake[] {
  const due: DueIntake[] = [];
  for (const slot of intakeSlots) {
    if (slotTime(slot) !== time || slotDate(slot) !== today) continue;
    if (!isOpenSlot(slot) || shown.has(dueKey(slot.id, time))) continue;
    const course = medications.find(({ id }) => id === slot.medicationId);
    const member = members.find(({ id }) => id === slot.memberId);
    if (course?.status !== 'ACTIVE' || !member || member.isArchived) continue;
    if (canViewerMarkSlot(viewer, member)) due.push({ slot, course, member, time });
  }
  return due;
}

function dueKey(slotId: string, time: string): string {
  return `${slotId}_${time}`;
}

function entryOfSlot(slotId: string) {
  const createdAtMs = Date.now();
  return {
    // Both ways to a reminder write the same entry within a minute.
    id: `due:${slotId}:${Math.floor(createdAtMs / MINUTE_MS)}`,
    category: 'INTAKE' as const,
    createdAtMs,
    slotId,
    route: `/intake/${slotId}`,
  };
}

function entryOfEvent(event: IntakeDueEvent, lng: string): NotificationLogEntry {
  const { medicationName: name = '', memberName, doseLabel, scheduledTime, isRepeat } = event;
  const { slotId, ...entry } = entryOfSlot(event.slotId);
  const isCare = isCareSlotId(slotId);
  const careEventId = extractCareEventIdFromAlarm(slotId, event.medicationId);
  const atTime = scheduledTime && tCore('shell.atTime', { ns: 'ui', lng, time: scheduledTime });
  return {
    ...entry,
    severity: isRepeat ? 'warning' : 'info',
    title: tCore(isCare ? 'shell.careEventTitle' : 'shell.intakeDueTitle', { ns: 'ui', lng, name }),
    body:
      [memberName, doseLabel, atTime].filter(Boolean).join(' · ') ||
      tCore('shell.reminderFallbackBody', { ns: 'ui', lng }),
    ...(isCare ? { careEventId, route: `/care-event/${careEventId}` } : { slotId }),
  };
}
