import { addDays } from '@/core/dates';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { takenAtOf } from '@/domain/intakes/takenTime';
import { canViewerSeeCourse } from '@/domain/members/access';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';

/** What each period covers: today, and so many days before it. */
export const PERIODS = [
  { key: 'DAY', daysBack: 0 },
  { key: 'WEEK', daysBack: 6 },
  { key: 'MONTH', daysBack: 29 },
] as const;
export type PeriodKey = (typeof PERIODS)[number]['key'];

export type ById<Item> = ReadonlyMap<string, Item>;

export interface Family {
  coursesById: ById<Course>;
  membersById: ById<FamilyMember>;
  viewer: FamilyMember | undefined;
}

/** An intake with its course and member, either of which may be gone. */
export interface DiaryEntry {
  slot: IntakeSlot;
  course: Course | undefined;
  member: FamilyMember | undefined;
}

interface Selection {
  period: PeriodKey;
  today: string;
  /** Null: everybody's. */
  memberId: string | null;
}

/**
 * Gives what the viewer may see of the period's intakes, the latest first; those without a time end their day. Of an
 * archived member only what was taken or skipped: the courses go on being planned, and nobody gives their doses.
 */
export function selectEntries(
  slots: readonly IntakeSlot[],
  { coursesById, membersById, viewer }: Family,
  { period, today, memberId }: Selection,
): DiaryEntry[] {
  const daysBack = PERIODS.find(({ key }) => key === period)?.daysBack ?? 0;
  const start = addDays(today, -daysBack);
  return slots
    .filter(({ dateIso }) => dateIso >= start && dateIso <= today)
    .filter((slot) => memberId === null || slot.memberId === memberId)
    .map((slot) => ({
      slot,
      course: coursesById.get(slot.medicationId),
      member: membersById.get(slot.memberId),
      moment: `${slot.dateIso} ${timeOf(slot) ?? ''}`,
    }))
    .filter(({ slot, member }) => !(member?.isArchived && isOpenSlot(slot)))
    .filter(({ course, member }) => canViewerSeeCourse(viewer, course, member))
    .sort((a, b) => (a.moment === b.moment ? 0 : a.moment < b.moment ? 1 : -1));
}

/** The time by which an intake stands in the diary: the planned one, else when it was taken. */
export function timeOf(slot: IntakeSlot): string | null {
  return slot.scheduledTimeIso ?? takenAtOf(slot);
}

export interface IntakeSummary {
  planned: number;
  taken: number;
  missed: number;
  /** As-needed intakes that were taken. */
  asNeeded: number;
  /** How much of what was planned was taken, in whole percent; null when nothing was planned. */
  adherence: number | null;
}

/**
 * Sums up a period.
 *
 * 1. An intake is as needed by its course, its status, or because no time was planned for it.
 * 2. The others are planned, also those whose time is still to come.
 */
export function summarize(entries: readonly DiaryEntry[]): IntakeSummary {
  const summary = { planned: 0, taken: 0, missed: 0, asNeeded: 0 };
  for (const entry of entries) {
    const { status } = entry.slot;
    if (isAsNeeded(entry)) {
      if (status === 'TAKEN') summary.asNeeded++;
      continue;
    }
    summary.planned++;
    if (status === 'TAKEN') summary.taken++;
    if (status === 'MISSED') summary.missed++;
  }
  const { planned, taken } = summary;
  return { ...summary, adherence: planned > 0 ? Math.round((100 * taken) / planned) : null };
}

function isAsNeeded({ slot, course }: DiaryEntry): boolean {
  return course?.schedule?.kind === 'PRN' || slot.status === 'PRN' || !slot.scheduledTimeIso;
}

export interface DiaryDay {
  dateIso: string;
  entries: DiaryEntry[];
}

/** Puts entries that are in order under their days. */
export function groupByDay(entries: readonly DiaryEntry[]): DiaryDay[] {
  const days: DiaryDay[] = [];
  for (const entry of entries) {
    const { dateIso } = entry.slot;
    const last = days.at(-1);
    if (last?.dateIso === dateIso) last.entries.push(entry);
    else days.push({ dateIso, entries: [entry] });
  }
  return days;
}
