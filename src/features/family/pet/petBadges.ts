import type { BadgeProps } from '@/components/controls/Badge';
import { addDays, formatShortDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { tCore } from '@/core/texts';
import type { CareEvent } from '@/domain/records/care';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { getCourseStatusLabel } from '@/domain/records/labels';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { findNextIntake } from '@/domain/schedule/nextIntake';

export type PetBadge = Pick<BadgeProps, 'tone' | 'label'>;

interface Moment {
  today: string;
  now: string;
  locale: LocaleCode;
}

/** Says when a planned event is due, or since when it is late. */
export function eventBadge(
  { dateIso, timeIso }: CareEvent,
  { today, locale }: Omit<Moment, 'now'>,
): PetBadge {
  const options = { ns: 'family', lng: locale } as const;
  const date = formatShortDateLocalized(dateIso, locale);
  if (dateIso < today) return { tone: 'error', label: tCore('pet.overdueOn', { ...options, date }) };
  const isToday = dateIso === today;
  return {
    tone: 'warning',
    label: isToday
      ? tCore('pet.todayAt', { ...options, time: timeIso })
      : [date, timeIso].filter(Boolean).join(' · '),
  };
}

/** Says when a course goes on, or that it is paused or completed. Null where none of it is known. */
export function courseBadge(
  course: Course,
  slots: readonly IntakeSlot[],
  { today, now, locale }: Moment,
): PetBadge | null {
  const options = { ns: 'family', lng: locale } as const;
  const status = courseStatusOn(course, today);
  if (status === 'COMPLETED') return { tone: 'neutral', label: getCourseStatusLabel(status, locale) };
  if (status === 'PAUSED') return { tone: 'warning', label: tCore('pet.coursePausedBadge', options) };
  const next = findNextIntake(course, slots, today, now);
  if (!next) return null;
  const time = next.timeIso;
  const label = () => {
    if (next.dateIso === today) return tCore('pet.todayAt', { ...options, time });
    if (next.dateIso === addDays(today, 1)) return tCore('pet.tomorrowAt', { ...options, time });
    return `${formatShortDateLocalized(next.dateIso, locale)} · ${time}`;
  };
  return { tone: 'primary', label: label() };
}
