import { formatNumberLocalized } from '@/core/numbers';
import { trimmed } from '@/domain/records/storedTexts';
import { formatWeight, formatWeightChange, tCommon } from '../reportTexts';
import { html, joined, type Markup } from './markup';
import { type ReportPage, table } from './page';

/*
 * The parts that a report may lack: when they were not asked for, and when there is nothing to say.
 */

const WEIGHT_DECIMALS = 3;

export function safetySection({ model, sections, t }: ReportPage): Markup | null {
  const { safetyAlerts } = model;
  if (!sections.includeClinicalSafety || safetyAlerts.length === 0) return null;
  return html`<section class="safety whole">
<h2>${t('doctor.safety.sectionTitle', { count: safetyAlerts.length })}</h2>
<p>${t('doctor.safetyDisclaimer')}</p>
<ul>${safetyAlerts.map(
    ({ severity, titleRu, messageRu, adviceRu }) => html`
<li class="${severity}"><b>${titleRu}</b>: ${messageRu}<small>${t('doctor.safety.advicePrefix', { advice: adviceRu })}</small></li>`,
  )}
</ul>
</section>`;
}

export function skipReasonsSection({ model, sections, t }: ReportPage): Markup | null {
  const { skipReasons, missedPlanned } = model;
  if (!sections.includeSkipReasons || skipReasons.length === 0) return null;
  return html`<section class="whole">
<h2>${t('doctor.skipReasons.sectionTitle', { count: missedPlanned })}</h2>
${table({
  titles: [
    t('doctor.skipReasons.colReason'),
    t('doctor.skipReasons.colCount'),
    t('doctor.skipReasons.colSamples'),
  ],
  rows: skipReasons.map(({ labelRu, count, samples }) => {
    const lines = samples.map(
      ({ dateRu, medName, note }) =>
        `${dateRu} — ${medName}${note ? t('doctor.skipReasons.noteSuffix', { note }) : ''}`,
    );
    return html`<tr><td><b>${labelRu}</b></td><td class="number">${count}</td><td>${joined(lines, html`<br>`)}</td></tr>`;
  }),
})}
</section>`;
}

export function weightSection({ model, sections, locale, t, date }: ReportPage): Markup | null {
  const { records, latestKg, deltaKg, targetMinKg, targetMaxKg } = model.weightSummary;
  if (!sections.includeCareAndWeight || records.length === 0) return null;
  const unit = t('doctor.weight.kgUnit');
  const number = (weightKg: number) => formatNumberLocalized(weightKg, WEIGHT_DECIMALS, locale);
  const latest = latestKg === null ? '' : t('doctor.weight.latestSuffix', { weight: number(latestKg), unit });
  return html`<section class="whole">
<h2>${t('doctor.weight.sectionTitle')}${latest}${formatWeightChange(deltaKg, locale)}</h2>
${
  targetMinKg !== null &&
  targetMaxKg !== null &&
  html`<p><small>${t('doctor.weight.targetRange', { min: number(targetMinKg), max: number(targetMaxKg), unit })}</small></p>`
}
${table({
  titles: [t('doctor.weight.colDate'), t('doctor.weight.colWeight'), t('doctor.weight.colNote')],
  rows: records.map(
    ({ dateIso, weightKg, note }) =>
      html`<tr><td>${date(dateIso)}</td><td class="number"><b>${formatWeight(weightKg, WEIGHT_DECIMALS, locale)}</b></td><td>${trimmed(note) || '—'}</td></tr>`,
  ),
})}
</section>`;
}

export function careEventsSection({ model, sections, locale, t, date }: ReportPage): Markup | null {
  const { careEvents } = model;
  if (!sections.includeCareAndWeight || careEvents.length === 0) return null;
  return html`<section class="whole">
<h2>${t('doctor.careEvents.sectionTitle', { count: careEvents.length })}</h2>
${table({
  titles: [
    t('doctor.careEvents.colDateTime'),
    t('doctor.careEvents.colType'),
    t('doctor.careEvents.colEvent'),
    t('doctor.careEvents.colStatus'),
    t('doctor.careEvents.colNote'),
  ],
  rows: careEvents.map(
    ({ dateIso, timeIso, type, title, status, notes }) => html`<tr>
<td>${date(dateIso)} ${timeIso}</td>
<td>${tCommon(`labels.careEvents.${type}`, locale)}</td>
<td><b>${title}</b></td>
<td>${t(`doctor.careEventStatus.${status}`)}</td>
<td>${trimmed(notes) || '—'}</td>
</tr>`,
  ),
})}
</section>`;
}
