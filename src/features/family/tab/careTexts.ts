import { formatShortDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { type TextOptions, tCore } from '@/core/texts';
import type {
  FamilyAttentionItem,
  FamilyCareSummary,
  UpcomingCareEventEntry,
} from '@/domain/members/familyCare';

function family(locale: LocaleCode, values?: TextOptions<'family'>): TextOptions<'family'> {
  return { ...values, ns: 'family', lng: locale };
}

export function progressText(summary: FamilyCareSummary, locale: LocaleCode): string {
  const { totalSlotsToday: total, takenSlotsToday: taken, remainingSlotsToday: remaining } = summary;
  if (total === 0) return tCore('tab.pulse.noScheduledToday', family(locale));
  return remaining > 0
    ? tCore('tab.pulse.doneWithLeft', family(locale, { taken, total, remaining }))
    : tCore('tab.pulse.doneAll', family(locale, { taken, total }));
}

/** Says what is wrong: what was missed comes before what is only late. */
export function attentionText(
  { missedCount, overdueCount, scheduledTime: time }: FamilyAttentionItem,
  locale: LocaleCode,
): string {
  if (missedCount > 0) {
    return time
      ? tCore('tab.pulse.missedAt', family(locale, { time, count: missedCount }))
      : tCore('tab.pulse.missed', family(locale, { count: missedCount }));
  }
  return time
    ? tCore('tab.pulse.pendingAt', family(locale, { time, count: overdueCount }))
    : tCore('tab.pulse.pending', family(locale, { count: overdueCount }));
}

export function careEventMoment(
  { event, isToday, isTomorrow }: UpcomingCareEventEntry,
  locale: LocaleCode,
): string {
  const day = () => {
    if (isToday) return tCore('common.today', family(locale));
    return isTomorrow
      ? tCore('common.tomorrow', family(locale))
      : formatShortDateLocalized(event.dateIso, locale);
  };
  return [day(), event.timeIso].filter(Boolean).join(' · ');
}
