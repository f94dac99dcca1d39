import type { DoctorReportCourseRow } from '../courseRow';
import { adherenceTone, formatPercent } from '../intakeFigures';
import { type Content, html, joined, type Markup } from './markup';
import { badge, type ReportPage, table } from './page';

export function coursesSection(page: ReportPage): Markup {
  const { model, t } = page;
  return html`<section>
<h2>${t('doctor.courses.sectionTitle', { count: model.courseRows.length })}</h2>
${table({
  titles: [
    t('doctor.courses.colMedInn'),
    t('doctor.courses.colDoseDates'),
    t('doctor.courses.colSchedule'),
    t('doctor.courses.colAdherence'),
    t('doctor.courses.colStatus'),
  ],
  rows: model.courseRows.map((row) => courseRow(row, page)),
  empty: t('doctor.courses.empty'),
})}
${model.withoutPrivateRu && html`<p>${model.withoutPrivateRu}</p>`}
</section>`;
}

function courseRow(row: DoctorReportCourseRow, page: ReportPage): Markup {
  const { t } = page;
  const substance = [
    row.innLabel && t('doctor.courses.innPrefix', { inn: row.innLabel }),
    row.strengthText,
    row.formLabelRu,
  ];
  return html`<tr>
<td><b>${row.course.name}</b><small>${substance.filter(Boolean).join(' · ')}</small></td>
<td data-dose="${row.currentDoseCode}"><b>${row.currentDoseLabelRu}</b><small>${row.periodRangeRu}</small></td>
<td>${joined(scheduleLines(row, page), html`<br>`)}</td>
<td>${badge(adherenceTone(row.adherencePercent), intakeCounts(row))}${
    row.missedCount > 0 && html`<small>${t('doctor.courses.missedCount', { count: row.missedCount })}</small>`
  }${
    row.unmarkedCount > 0 && html`<small>${t('doctor.unmarkedCount', { count: row.unmarkedCount })}</small>`
  }</td>
<td>${row.statusLabelRu}</td>
</tr>`;
}

function scheduleLines(row: DoctorReportCourseRow, { sections, t }: ReportPage): Content[] {
  const { schedule } = row.course;
  const lines: Content[] = [row.scheduleLabelRu, t('doctor.courses.mealPrefix', { meal: row.mealLabelRu })];
  if (!sections.includeTitration) return lines;
  if (row.titrationSummaryRu) {
    lines.push(html`<b>${t('doctor.courses.titrationLabel')}</b> ${row.titrationSummaryRu}`);
  }
  // Without an end, the schedule's line says it all.
  if (schedule?.kind === 'COURSE' && schedule.repeatCount) {
    lines.push(html`<b>${t('doctor.courses.cycleLabel')}</b> ${row.cycleSummaryRu}`);
  }
  return lines;
}

function intakeCounts({ isPrn, taken, total, adherencePercent }: DoctorReportCourseRow): string {
  if (isPrn) return `${taken} PRN`;
  return `${taken}/${total}${adherencePercent === null ? '' : ` (${formatPercent(adherencePercent)})`}`;
}
