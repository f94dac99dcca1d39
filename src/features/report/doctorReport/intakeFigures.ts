import { formatFullDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { computeSlotDelayMinutes } from '@/domain/intakes/clockTimes';
import { isOpenSlot } from '@/domain/intakes/openSlot';
import { type Moment, slotDate, slotTime } from '@/domain/intakes/slotMoment';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { trimmed } from '@/domain/records/storedTexts';
import { getSkipReasonLocalized, NO_REASON, type SkipReasonKey } from './reportTexts';

/** An intake this many minutes early or late still counts as on time. */
const PUNCTUAL_MINUTES = 30;
const MOST_SAMPLES = 5;

export interface DoctorReportSkipReason {
  reasonKey: SkipReasonKey;
  labelRu: string;
  count: number;
  /** The newest intakes missed for this reason. */
  samples: DoctorReportSkipSample[];
}

export interface DoctorReportSkipSample {
  dateRu: string;
  medName: string;
  note?: string;
}

/** In whole percent, a half upwards; null of nothing. */
export function percentOf(part: number, whole: number): number | null {
  return whole > 0 ? Math.round((100 * part) / whole) : null;
}

export function formatPercent(percent: number | null): string {
  return percent === null ? '—' : `${percent}%`;
}

/** How a share of intakes taken is coloured. */
export function adherenceTone(percent: number | null): 'neutral' | 'success' | 'warning' | 'error' {
  if (percent === null) return 'neutral';
  if (percent >= 85) return 'success';
  return percent >= 60 ? 'warning' : 'error';
}

/** Every intake with a time is planned, whatever has become of it, unless the course is taken as needed. */
export function isPlannedIntake(slot: IntakeSlot, course: Course | undefined): boolean {
  return course?.schedule?.kind !== 'PRN' && slot.status !== 'PRN' && Boolean(slot.scheduledTimeIso);
}

/** Counts the intakes whose time has passed without a mark. Nobody knows that they were not missed. */
export function countUnmarked(planned: readonly IntakeSlot[], { dateIso, timeHHmm }: Moment): number {
  const now = `${dateIso} ${timeHHmm}`;
  return planned.filter((slot) => isOpenSlot(slot) && `${slotDate(slot)} ${slotTime(slot)}` < now).length;
}

export function reasonKeyOf({ skipReason }: IntakeSlot): SkipReasonKey {
  return skipReason || NO_REASON;
}

/** Says how near to their times the intakes were taken. The mean takes early and late ones alike. */
export function measurePunctuality(planned: readonly IntakeSlot[]) {
  const delays = planned.flatMap((slot) => {
    const delay = computeSlotDelayMinutes(slot);
    return delay === null ? [] : Math.abs(delay);
  });
  const punctualCount = delays.filter((delay) => delay <= PUNCTUAL_MINUTES).length;
  const sum = delays.reduce((total, delay) => total + delay, 0);
  return {
    punctualCount,
    punctualEvaluated: delays.length,
    punctualPercent: percentOf(punctualCount, delays.length),
    avgDelayMinutes: delays.length > 0 ? Math.round(sum / delays.length) : null,
  };
}

/** Groups missed intakes, the newest first, by their reasons: the most frequent first, then the one given last. */
export function groupSkipReasons(
  missed: readonly IntakeSlot[],
  coursesById: ReadonlyMap<string, Course>,
  locale: LocaleCode,
): DoctorReportSkipReason[] {
  const reasons = new Map<SkipReasonKey, DoctorReportSkipReason>();
  for (const slot of missed) {
    const reasonKey = reasonKeyOf(slot);
    const reason = reasons.get(reasonKey) ?? {
      reasonKey,
      labelRu: getSkipReasonLocalized(reasonKey, locale),
      count: 0,
      samples: [],
    };
    reasons.set(reasonKey, reason);
    reason.count++;
    if (reason.samples.length === MOST_SAMPLES) continue;
    const note = trimmed(slot.note);
    reason.samples.push({
      dateRu: formatFullDateLocalized(slot.dateIso, locale),
      medName: coursesById.get(slot.medicationId)?.name ?? slot.medicationId,
      ...(note && { note }),
    });
  }
  return [...reasons.values()].sort((a, b) => b.count - a.count);
}
