/*
 * Turns today's intake slots and care events into inbox items for one viewer. Both builders look
 * up members by id, gather the ids that logged notifications carry, and hand the records to
 * itemsOf, where an empty array means no item. The set of told ids grows as items are made, so the
 * first record that passes the checks stands for later ones with its id. The logged items are an
 * argument, so they have to be built before these.
 */
import { localDateTimeToEpochMs } from '@/core/dates';
import { tCore } from '@/core/texts';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { doseLabelOf } from '../reminderTexts';
import { isRemindedOf } from '../whoIsReminded';
import { type FeedContext, type FeedItem, itemsOf } from './feedContext';

/**
 * An event without a time is dated 6 seconds back, which sorts it below the system items, at most
 * 2 seconds old, when neither is read.
 */
const UNTIMED_CARE_AGE_MS = 6000;

/** Today's intakes whose time has come, but for those that a logged notification tells already. */
export function dueIntakeItems(context: FeedContext, logged: readonly FeedItem[]): FeedItem[] {
  const { snapshot, currentUser, todayIsoStr: today, nowTimeHHmmStr: now, locale, say } = context;
  if (!currentUser) return [];
  const membersById = indexById(snapshot.members);
  const coursesById = indexById(snapshot.medications);
  const toldIds = new Set(logged.map((item) => item.slotId));
  const awaited = snapshot.intakeSlots.filter((slot) => slotDate(slot) === today && isOpenSlot(slot));
  return itemsOf(awaited, (slot) => {
    const time = slotTime(slot);
    // Times compare as text, which works for zero-padded HH:mm: at "12:00" a slot of "12:00"
    // passes and one of "12:01" waits.
    if (!time || time > now || toldIds.has(slot.id)) return [];
    const member = membersById.get(slot.memberId);
    const course = coursesById.get(slot.medicationId);
    // A slot whose course is not in the snapshot stops here too, since undefined is not 'ACTIVE'.
    if (course?.status !== 'ACTIVE' || !isRemindedOf(currentUser, member)) return [];
    // Marked after the checks, so a rejected slot does not hold back a later one with the same id.
    toldIds.add(slot.id);
    const dose = doseLabelOf(course, () => resolveSlotDoseAmount(course, slot), locale);
    const item: FeedItem = {
      id: `intake:due:${slot.id}:${time}`,
      category: 'INTAKE',
      severity: time < now ? 'warning' : 'info',
      title: say('inbox.intakeDue.title', { name: course.name }),
      body: say('inbox.intakeDue.body', { member: member.name, dose, time }),
      createdAtMs: momentToday(time, context),
      source: 'derived_intake',
      actionRoute: { pathname: '/intake/[id]', params: { id: slot.id } },
      slotId: slot.id,
    };
    return [item];
  });
}

/** Today's care events, from the morning on. */
export function dueCareItems(context: FeedContext, logged: readonly FeedItem[]): FeedItem[] {
  const { snapshot, currentUser, todayIsoStr: today, nowMs, locale, say } = context;
  if (!currentUser) return [];
  const membersById = indexById(snapshot.members);
  const toldIds = new Set(logged.map((item) => item.careEventId));
  return itemsOf(snapshot.careEvents, (event) => {
    const { id, timeIso: time } = event;
    // The time of day is not compared with now: at 12:00 an event of 23:00 passes, and its later
    // moment sorts it above what is new.
    if (event.status !== 'SCHEDULED' || event.dateIso !== today || toldIds.has(id.trim())) return [];
    const member = membersById.get(event.memberId);
    if (!isRemindedOf(currentUser, member, event.responsibleId)) return [];
    toldIds.add(id.trim());
    const type = tCore(`labels.careEvents.${event.type}`, {
      lng: locale,
      defaultValue: say('inbox.careDue.fallbackType'),
    });
    const item: FeedItem = {
      id: `care:due:${id}:${event.dateIso}`,
      category: 'INTAKE',
      severity: 'info',
      title: say('inbox.careDue.title', { title: event.title }),
      body: time
        ? say('inbox.careDue.bodyWithTime', { member: member.name, type, time })
        : say('inbox.careDue.body', { member: member.name, type }),
      createdAtMs: time ? momentToday(time, context) : nowMs - UNTIMED_CARE_AGE_MS,
      source: 'derived_intake',
      actionRoute: { pathname: '/care-event/[id]', params: { id } },
      careEventId: id,
    };
    return [item];
  });
}

function momentToday(time: string, { todayIsoStr, nowMs }: FeedContext): number {
  const moment = localDateTimeToEpochMs(todayIsoStr, time);
  // An unreadable time gives no number.
  return moment > 0 ? moment : nowMs;
}

/**
 * Where an id repeats, the last record wins, because a Map keeps the latest value set for a key.
 */
function indexById<Item extends { id: string }>(items: readonly Item[]): Map<string, Item> {
  return new Map(items.map((item) => [item.id, item]));
}
