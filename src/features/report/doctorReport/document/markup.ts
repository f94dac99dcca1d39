/** Finished HTML. Anything else that goes into a document is text, and gets escaped. */
export class Markup {
  constructor(readonly text: string) {}
}

export type Content = string | number | false | null | undefined | Markup | readonly Content[];

/**
 * Writes HTML with everything escaped that stands in it and is no markup itself:
 *
 *     html`<p>${note}</p>`
 *
 * Lists follow one another, and what is false or absent leaves nothing behind.
 */
export function html(parts: TemplateStringsArray, ...contents: Content[]): Markup {
  return new Markup(parts.reduce((text, part, index) => text + toHtml(contents[index - 1]) + part));
}

/** Puts markup between the items, such as a line break. */
export function joined(items: readonly Content[], separator: Markup): Content {
  return items.flatMap((item, index) => (index === 0 ? [item] : [separator, item]));
}

export function escapeReportHtml(text: string): string {
  return text
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;')
    .replaceAll("'", '&#39;');
}

function toHtml(content: Content): string {
  if (content instanceof Markup) return content.text;
  if (Array.isArray(content)) return content.map(toHtml).join('');
  if (content === false || content === null || content === undefined) return '';
  return escapeReportHtml(String(content));
}
