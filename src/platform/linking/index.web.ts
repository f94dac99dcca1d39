import type { Linking } from './types';

/** Marks the window that was opened in place of the phone's in-app browser. */
const BROWSER_WINDOW_NAME = 'kalvio-browser';
const CLOSED_CHECK_MS = 300;

/** What a page sends, as a message, to hand a link to the app that opened it. */
interface LinkMessage {
  kalvioLink: string;
}

const listeners = new Set<(url: string) => void>();
let browserWindow: Window | null = null;

export const linking: Linking = {
  getInitialUrl: async () => (typeof location === 'undefined' ? null : location.href),
  onUrl(listener) {
    if (listeners.size === 0) globalThis.addEventListener?.('message', receiveLink);
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
  async open(url) {
    window.open(url, '_blank', 'noopener');
  },
  async openInAppBrowser(url) {
    const opened = window.open('', BROWSER_WINDOW_NAME, 'popup,width=480,height=760');
    if (!opened) throw new Error('The browser did not open the window');
    browserWindow = opened;
    url.then(
      (address) => opened.location.replace(address),
      () => opened.close(),
    );
    return new Promise((resolve) => {
      const timer = setInterval(() => {
        if (!opened.closed) return;
        clearInterval(timer);
        resolve();
      }, CLOSED_CHECK_MS);
    });
  },
  isBrowserBesideApp: true,
  completePendingBrowserSession() {
    if (typeof window === 'undefined' || !window.opener || window.name !== BROWSER_WINDOW_NAME) return;
    window.opener.postMessage({ kalvioLink: location.href } satisfies LinkMessage, location.origin);
    window.close();
  },
};

function receiveLink({ data, source, origin }: MessageEvent<Partial<LinkMessage> | null>): void {
  const url = data?.kalvioLink;
  if (typeof url !== 'string' || !isTrustedSender(url, source, origin)) return;
  browserWindow?.close();
  for (const listener of [...listeners]) listener(url);
}

/** The page itself may bring any link; the window it opened only the address that it stands on. */
function isTrustedSender(url: string, source: MessageEventSource | null, origin: string): boolean {
  if (source === window) return true;
  return source !== null && source === browserWindow && url.startsWith(`${origin}/`);
}
