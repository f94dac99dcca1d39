import { formatFullDateLocalized } from '@/core/dates';
import type { TextKey } from '@/core/textKeys';
import type { TextOptions } from '@/core/texts';
import type { DoctorReportModel, ReportSections } from '../reportModel';
import { resolveReportLocale, tReport } from '../reportTexts';
import { type Content, html, type Markup } from './markup';

/** What the parts of the document are written from. */
export type ReportPage = ReturnType<typeof createPage>;

export function createPage(model: DoctorReportModel, sections: ReportSections, language?: string | null) {
  const locale = resolveReportLocale(language);
  return {
    model,
    sections,
    locale,
    t: (key: TextKey<'report'>, values?: Omit<TextOptions<'report'>, 'ns' | 'lng'>) =>
      tReport(key, locale, values),
    date: (dateIso: string) => formatFullDateLocalized(dateIso, locale),
  };
}

interface Table {
  titles: readonly string[];
  rows: readonly Markup[];
  /** Said where there are no rows. */
  empty?: string;
}

export function table({ titles, rows, empty }: Table): Markup {
  const body =
    rows.length > 0 ? rows : html`<tr><td class="empty" colspan="${titles.length}">${empty}</td></tr>`;
  return html`<table>
<thead><tr>${titles.map((title) => html`<th>${title}</th>`)}</tr></thead>
<tbody>${body}</tbody>
</table>`;
}

export function badge(tone: 'success' | 'warning' | 'error' | 'info' | 'neutral', label: Content): Markup {
  return html`<span class="badge ${tone}">${label}</span>`;
}
