import { formatFullDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { formatNumberLocalized } from '@/core/numbers';
import { textsOf } from '@/domain/records/storedLists';
import { type DoctorReportCourseRow, medicineNameOf } from './courseRow';
import { formatPercent } from './intakeFigures';
import type { DoctorReportModel, ReportSections } from './reportModel';
import { formatWeightChange, getNonSamdDisclaimer, tCommon, tReport } from './reportTexts';

const MOST_CARE_EVENTS = 8;

/** Writes the report as a message, in blocks of lines. */
export function buildPlainTextSummary(
  model: DoctorReportModel,
  days: number,
  sections: ReportSections,
  locale: LocaleCode,
): string {
  const { weightSummary, skipReasons, safetyAlerts, careEvents } = model;
  const { latestKg, deltaKg } = weightSummary;
  const blocks: (string[] | false)[] = [
    headLines(model, days, sections, locale),
    [
      tReport('doctor.screen.plainText.coursesHeading', locale),
      ...model.courseRows.flatMap((row) => courseLines(row, sections, locale)),
      ...(model.withoutPrivateRu ? [model.withoutPrivateRu] : []),
    ],
    sections.includeSkipReasons &&
      skipReasons.length > 0 && [
        tReport('doctor.screen.plainText.skipReasonsHeading', locale),
        ...skipReasons.map(({ labelRu, count }) => `• ${labelRu}: ${count}`),
      ],
    sections.includeClinicalSafety &&
      safetyAlerts.length > 0 && [
        tReport('doctor.screen.plainText.safetyHeading', locale),
        ...safetyAlerts.map(({ titleRu, messageRu }) => `• ${titleRu}: ${messageRu}`),
      ],
    sections.includeCareAndWeight &&
      latestKg !== null && [
        tReport('doctor.screen.plainText.weightLine', locale, {
          weight: formatNumberLocalized(latestKg, 2, locale),
          unit: tReport('doctor.weight.kgUnit', locale),
          delta: formatWeightChange(deltaKg, locale),
        }),
      ],
    sections.includeCareAndWeight &&
      careEvents.length > 0 && [
        tReport('doctor.screen.plainText.careEventsHeading', locale),
        ...careEvents.slice(0, MOST_CARE_EVENTS).map(({ dateIso, title, type }) => {
          const label = tCommon(`labels.careEvents.${type}`, locale);
          return `• ${formatFullDateLocalized(dateIso, locale)} — ${title} (${label})`;
        }),
      ],
    [getNonSamdDisclaimer(locale)],
  ];
  return blocks
    .filter((block) => block !== false)
    .map((lines) => lines.join('\n'))
    .join('\n\n');
}

function headLines(
  model: DoctorReportModel,
  days: number,
  { includeActualTime }: ReportSections,
  locale: LocaleCode,
): string[] {
  const { member, sinceIso, untilIso, adherencePercent, prnTaken, punctualPercent } = model;
  const allergies = textsOf(member.allergies);
  return [
    tReport('doctor.screen.plainText.header', locale),
    tReport('doctor.screen.plainText.patient', locale, { name: member.name }),
    tReport('doctor.screen.plainText.period', locale, {
      since: sinceIso && formatFullDateLocalized(sinceIso, locale),
      until: formatFullDateLocalized(untilIso, locale),
      days,
    }),
    tReport('doctor.screen.plainText.adherence', locale, {
      pct: formatPercent(adherencePercent),
      taken: model.takenPlanned,
      total: model.plannedTotal,
    }) + (prnTaken > 0 ? tReport('doctor.screen.plainText.prnPart', locale, { count: prnTaken }) : ''),
    ...(includeActualTime && punctualPercent !== null
      ? [
          tReport('doctor.screen.plainText.punctuality', locale, {
            pct: punctualPercent,
            delay: model.avgDelayMinutes,
          }),
        ]
      : []),
    ...(allergies.length > 0
      ? [tReport('doctor.screen.plainText.allergies', locale, { allergies: allergies.join(', ') })]
      : []),
  ];
}

function courseLines(
  row: DoctorReportCourseRow,
  { includeTitration }: ReportSections,
  locale: LocaleCode,
): string[] {
  const { innLabel, titrationSummaryRu } = row;
  const inn = innLabel ? tReport('doctor.screen.plainText.innBracket', locale, { inn: innLabel }) : '';
  const plan = `${row.currentDoseLabelRu}, ${row.scheduleLabelRu}`;
  const status = row.isRunning ? '' : ` — ${row.statusLabelRu}`;
  const line = `• ${medicineNameOf(row)}${inn}${status} (${plan}): ${intakeCounts(row, locale)}`;
  if (!includeTitration || !titrationSummaryRu) return [line];
  return [line, tReport('doctor.screen.plainText.titrationLine', locale, { summary: titrationSummaryRu })];
}

function intakeCounts(row: DoctorReportCourseRow, locale: LocaleCode): string {
  const { isPrn, taken, total, missedCount, unmarkedCount } = row;
  if (isPrn) return `${taken} PRN`;
  const notTaken = [
    missedCount > 0 ? tReport('doctor.screen.plainText.missedPart', locale, { count: missedCount }) : '',
    unmarkedCount > 0
      ? tReport('doctor.screen.plainText.unmarkedPart', locale, { count: unmarkedCount })
      : '',
  ].join('');
  return `${taken}/${total}${notTaken || tReport('doctor.screen.plainText.noMissedPart', locale)}`;
}
