import type { Course, IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { textsOf } from '@/domain/records/storedLists';
import { trimmed } from '@/domain/records/storedTexts';
import { formatPercent } from '../intakeFigures';
import { ALL_SECTIONS, buildDoctorReportModel, type DoctorReportOptions } from '../reportModel';
import { getNonSamdDisclaimer } from '../reportTexts';
import { ageInYears } from './ageInYears';
import { coursesSection } from './coursesTable';
import { intakeLogSection } from './intakeLog';
import { html, Markup } from './markup';
import { createPage, type ReportPage } from './page';
import { careEventsSection, safetySection, skipReasonsSection, weightSection } from './sections';
import { DOCUMENT_STYLE } from './style';

/** Writes the report as one HTML page for A4 paper, which needs nothing from elsewhere. */
export function generateDoctorReportHtml(
  member: FamilyMember,
  courses: readonly Course[],
  slots: readonly IntakeSlot[],
  periodLabel: string,
  options: DoctorReportOptions = {},
): string {
  const model = buildDoctorReportModel(member, courses, slots, periodLabel, options);
  const page = createPage(model, { ...ALL_SECTIONS, ...options }, options.lng);
  return html`<!DOCTYPE html>
<html lang="${page.locale}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${page.t('doctor.html.docTitle', { name: member.name })}</title>
<style>${new Markup(DOCUMENT_STYLE)}</style>
</head>
<body>
${[
  pageHeader(page),
  bars(page),
  tiles(page),
  safetySection(page),
  coursesSection(page),
  skipReasonsSection(page),
  weightSection(page),
  careEventsSection(page),
  intakeLogSection(page),
]}
<p class="disclaimer">${getNonSamdDisclaimer(page.locale)}</p>
</body>
</html>`.text;
}

function pageHeader(page: ReportPage): Markup {
  const { model, t } = page;
  return html`<header>
<div>
<p class="brand">${t('doctor.html.brand')}</p>
<h1>${model.member.name}</h1>
<p class="meta">${aboutReport(page).filter(Boolean).join(' · ')}</p>
</div>
<p class="stamp">${t('doctor.html.generatedAt')}<br><b>${model.generatedAtRu}</b></p>
</header>`;
}

function aboutReport({ model, t, date }: ReportPage): (string | false | null | undefined)[] {
  const { member, periodLabel, sinceIso, untilIso, prnTaken } = model;
  const { birthDateIso, petMeta } = member;
  const dates = sinceIso ? ` (${date(sinceIso)} – ${date(untilIso)})` : '';
  const age = ageInYears(birthDateIso, untilIso);
  const pet =
    member.role === 'PET_NO_DEVICE' &&
    [petMeta?.species, petMeta?.breed, petMeta?.clinicName].filter(Boolean).join(' · ');
  return [
    t('doctor.html.period', { period: periodLabel + dates }),
    t('doctor.html.adherenceMeta', {
      pct: formatPercent(model.adherencePercent),
      taken: model.takenPlanned,
      planned: model.plannedTotal,
    }),
    prnTaken > 0 && t('doctor.html.prnMeta', { count: prnTaken }),
    birthDateIso &&
      age !== null &&
      t('doctor.html.ageMeta', {
        age: t('doctor.ageYears', { count: age, birthDate: date(birthDateIso) }),
      }),
    pet && t('doctor.html.petMeta', { pet }),
  ];
}

function bars({ model, t }: ReportPage): Markup {
  const { notes } = model.member;
  const allergies = textsOf(model.member.allergies);
  return html`${
    allergies.length > 0 &&
    html`<p class="bar allergies">${t('doctor.html.allergiesBar', { allergies: allergies.join(', ') })}</p>`
  }
${trimmed(notes) && html`<p class="bar"><b>${t('doctor.html.profileNotes')}</b> ${trimmed(notes)}</p>`}`;
}

function tiles({ model, sections, t }: ReportPage): Markup {
  const { courseRows, prnTaken, avgDelayMinutes } = model;
  const active = t('doctor.kpi.activeCount', {
    count: courseRows.filter(({ isRunning }) => isRunning).length,
  });
  const notTaken = [
    model.skipReasons[0]?.labelRu,
    model.unmarkedPlanned > 0 && t('doctor.unmarkedCount', { count: model.unmarkedPlanned }),
  ].filter(Boolean);
  return html`<div class="tiles whole">
${tile(
  t('doctor.kpi.adherence'),
  formatPercent(model.adherencePercent),
  t('doctor.kpi.takenOfPlanned', { taken: model.takenPlanned, planned: model.plannedTotal }),
)}
${tile(t('doctor.kpi.missed'), model.missedPlanned, notTaken.join(' · ') || t('doctor.kpi.noMissed'))}
${tile(
  t('doctor.kpi.coursesInReport'),
  courseRows.length,
  prnTaken > 0 ? `${active} · ${t('doctor.html.prnMeta', { count: prnTaken })}` : active,
)}
${
  sections.includeActualTime &&
  tile(
    t('doctor.kpi.punctuality'),
    formatPercent(model.punctualPercent),
    avgDelayMinutes === null
      ? t('doctor.kpi.noTimeData')
      : t('doctor.kpi.avgDelay', { minutes: avgDelayMinutes }),
  )
}
</div>`;
}

function tile(label: string, value: string | number, below: string): Markup {
  return html`<div class="tile">${label}<b>${value}</b><small>${below}</small></div>`;
}
