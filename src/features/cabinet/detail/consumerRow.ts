import type { LocaleCode } from '@/core/languages';
import type { CabinetConsumer } from '@/domain/cabinet/links';
import { canViewerMarkSlot } from '@/domain/members/access';
import { isDefaultName } from '@/domain/members/names';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course } from '@/domain/records/course';
import { getUnitLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { formatAmountsInForce, formatDoseInForce } from '@/domain/schedule/doseInForce';
import { distinctTimes } from '@/domain/schedule/scheduleFields';
import { resolveCourseForDate } from '@/domain/schedule/slots';
import { formatCourseScheduleSummary, leavesDaysOut, withStartToCome } from '@/domain/schedule/summary';
import { cabinetText, formatAmount, stockUnitLabel } from '../cabinetText';
import type { MedicineView } from '../useMedicine';

export interface ConsumerRow {
  member: FamilyMember | undefined;
  title: string;
  subtitle: string;
  /** Null where the viewer may not manage the course, or only another device knows it. */
  courseId: string | null;
}

/** Says who draws on a medicine, and how: the plan to those who may manage it, to others only how much is used. */
export function consumerRow(
  consumer: CabinetConsumer,
  { medicine, family, viewer, today }: Pick<MedicineView, 'medicine' | 'family' | 'viewer' | 'today'>,
  locale: LocaleCode,
): ConsumerRow {
  const member = family.members.find(({ id }) => id === consumer.memberId);
  const course = family.medications.find(({ id }) => id === consumer.courseId);
  const managed = course && canViewerMarkSlot(viewer, member) ? course : null;
  const usage = usageText(consumer, medicine, locale);
  const name = member?.name || course?.name || cabinetText('detail.consumers.familyMemberFallback', locale);
  return {
    member,
    title:
      member && member.id === viewer?.id && !isDefaultName(name)
        ? cabinetText('detail.consumers.ownerSelf', locale, { name })
        : name,
    subtitle: managed
      ? withStartToCome(planText(managed, usage, today, locale), managed, today, locale)
      : cabinetText('detail.consumers.consumptionSubtitle', locale, { dailyLabel: usage }),
    courseId: managed?.id ?? null,
  };
}

function usageText(
  { dailyConsumption }: CabinetConsumer,
  medicine: CabinetMedicine,
  locale: LocaleCode,
): string {
  if (dailyConsumption <= 0) return cabinetText('detail.consumers.prnLower', locale);
  const rate = formatAmount(dailyConsumption, locale);
  return cabinetText('forecast.ratePerDay', locale, { rate, unit: stockUnitLabel(medicine, locale) });
}

function planText(stored: Course, dailyLabel: string, today: string, locale: LocaleCode): string {
  const course = resolveCourseForDate(stored, today);
  const { schedule, doseUnit } = course;
  // Seven tablets a week must not read as one a day.
  if (leavesDaysOut(schedule)) {
    return `${formatDoseInForce(course, today, locale)} · ${formatCourseScheduleSummary(course, locale)}`;
  }
  const dose = formatAmountsInForce(course, today, locale);
  const unit = getUnitLabel(doseUnit, locale);
  switch (schedule.kind) {
    case 'DAILY': {
      const times = distinctTimes(schedule.times).join(', ');
      return cabinetText('detail.consumers.dailySubtitle', locale, { dose, unit, times });
    }
    case 'PRN':
      return cabinetText('detail.consumers.prnSubtitle', locale, { dose, unit });
    default:
      return cabinetText('detail.consumers.scheduledSubtitle', locale, { dailyLabel });
  }
}
