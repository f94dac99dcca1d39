import { computeSlotDelayMinutes, normalizeClockTime } from '@/domain/intakes/clockTimes';
import { takenAtOf } from '@/domain/intakes/takenTime';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { SlotStatus } from '@/domain/records/enumerations';
import { trimmed } from '@/domain/records/storedTexts';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { formatDoseCode, formatDoseLocalized, getSkipReasonLocalized, withPlus } from '../reportTexts';
import { html, type Markup } from './markup';
import { badge, type ReportPage, table } from './page';

/** A doctor reads no more; the spreadsheet file has them all. */
const MOST_ROWS = 150;
/** Nobody is more punctual than this. */
const NOTABLE_DELAY_MINUTES = 5;

const statusTones: Partial<Record<SlotStatus, 'success' | 'error' | 'info'>> = {
  TAKEN: 'success',
  MISSED: 'error',
  PRN: 'info',
};

export function intakeLogSection(page: ReportPage): Markup {
  const { model, sections, t } = page;
  const { sortedSlots, courseRows } = model;
  const coursesById = new Map(courseRows.map(({ course }) => [course.id, course]));
  const total = sortedSlots.length;
  return html`<section>
<h2>${t('doctor.log.sectionTitle')}${
    total > MOST_ROWS && t('doctor.log.truncatedSuffix', { shown: MOST_ROWS, total })
  }</h2>
${table({
  titles: [
    t('doctor.log.colDate'),
    t('doctor.log.colPlan'),
    ...(sections.includeActualTime ? [t('doctor.log.colActual')] : []),
    t('doctor.log.colMed'),
    t('doctor.log.colDose'),
    t('doctor.log.colStatus'),
    t('doctor.log.colReasonNote'),
  ],
  rows: sortedSlots
    .slice(0, MOST_ROWS)
    .map((slot) => intakeRow(slot, coursesById.get(slot.medicationId), page)),
  empty: t('doctor.log.empty'),
})}
</section>`;
}

function intakeRow(slot: IntakeSlot, course: Course | undefined, page: ReportPage): Markup {
  const { sections, locale, t, date } = page;
  const { status, skipReason } = slot;
  const isExplained = sections.includeSkipReasons && status === 'MISSED' && skipReason;
  const remarks = [isExplained && getSkipReasonLocalized(skipReason, locale), trimmed(slot.note)];
  return html`<tr>
<td class="number">${date(slot.dateIso)}</td>
<td class="number">${slot.scheduledTimeIso || 'PRN'}</td>
${sections.includeActualTime && html`<td class="number">${actualTime(slot, page)}</td>`}
<td class="medicine">${course?.name}</td>
${doseCell(slot, course, page)}
<td>${badge(statusTones[status] ?? 'neutral', t(`doctor.intakeStatus.${status}`))}</td>
<td>${remarks.filter(Boolean).join(' · ') || '—'}</td>
</tr>`;
}

function doseCell(slot: IntakeSlot, course: Course | undefined, { locale }: ReportPage): Markup {
  if (!course) return html`<td data-dose="">—</td>`;
  const dose = resolveSlotDoseAmount(course, slot);
  return html`<td class="dose" data-dose="${formatDoseCode(dose, course.doseUnit)}">${formatDoseLocalized(dose, course.doseUnit, locale)}</td>`;
}

function actualTime(slot: IntakeSlot, { t }: ReportPage): Markup {
  const takenAt = takenAtOf(slot);
  const delay = computeSlotDelayMinutes(slot);
  const isNotable = delay !== null && Math.abs(delay) >= NOTABLE_DELAY_MINUTES;
  return html`${normalizeClockTime(takenAt) ?? (takenAt || '—')}${
    isNotable &&
    html` <small class="beside">${t('doctor.log.delayMinutes', { delay: withPlus(delay) })}</small>`
  }`;
}
