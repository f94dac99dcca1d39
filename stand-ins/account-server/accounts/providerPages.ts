import { settings } from '../../../settings';

/** Plays the provider: the user says who he is, and whether the app may know it. */
export function providerPage(id: string, name: string, query: URLSearchParams): Response {
  const handedOn = [...query].map(
    ([key, value]) => `<input type="hidden" name="${escapeHtml(key)}" value="${escapeHtml(value)}">`,
  );
  return htmlPage(
    `${name} (stand-in)`,
    `<p>This page plays ${name}. With an empty address the account has none.</p>
    <form action="/provider/${escapeHtml(id)}/agree">
      ${handedOn.join('')}
      <input type="email" name="email" value="anna@example.org" aria-label="E-mail address">
      <button name="answer" value="yes">Sign in</button>
      <button name="answer" value="no">Refuse</button>
    </form>`,
  );
}

/**
 * Where the provider returns to. On a phone the app takes over this address itself, or the link on the page; in
 * a browser the page tells the app that opened it.
 */
export function callbackPage(search: string): Response {
  return htmlPage(
    'Back to Kalvio',
    `<p><a href="${escapeHtml(`${settings.linkScheme}://auth/callback${search}`)}">Open Kalvio</a></p>
    <script>opener?.postMessage({ kalvioLink: location.href }, '*')</script>`,
  );
}

export function htmlPage(title: string, body: string): Response {
  const page = `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>${escapeHtml(title)}</title>
    <style>body { font: 18px/1.5 system-ui; max-width: 24em; margin: 3em auto; padding: 0 1em }
    input, button { font: inherit; padding: 0.4em 0.8em; margin: 0.3em 0 }</style>
    <h1>${escapeHtml(title)}</h1>${body}`;
  return new Response(page, { headers: { 'Content-Type': 'text/html; charset=utf-8' } });
}

function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
}
