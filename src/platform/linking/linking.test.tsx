import { afterEach, expect, it, vi } from 'vitest';
import { linking } from './index';

afterEach(() => vi.restoreAllMocks());

function receive(kalvioLink: unknown, source: unknown, origin: string) {
  const event = new MessageEvent('message', { data: { kalvioLink }, origin });
  Object.defineProperty(event, 'source', { value: source });
  window.dispatchEvent(event);
}

it('takes links from the page itself, and from the window it opened only that window’s own address', async () => {
  let isClosed = false;
  const close = () => {
    isClosed = true;
  };
  const opened: Window = Object.create(window, { closed: { get: () => isClosed }, close: { value: close } });
  vi.spyOn(window, 'open').mockReturnValue(opened);
  const links: string[] = [];
  const stop = linking.onUrl((url) => links.push(url));
  const closed = linking.openInAppBrowser('https://provider.example/authorize');

  receive('https://kalvio.example/callback?code=1', {}, 'https://kalvio.example');
  receive('https://kalvio.example/callback?code=2', opened, 'https://provider.example');
  receive('not an address', opened, 'https://provider.example');
  receive(7, window, location.origin);
  expect(links).toEqual([]);
  expect(isClosed).toBe(false);

  receive('https://kalvio.example/callback?code=3', opened, 'https://kalvio.example');
  receive('kalvio://intake/1', window, location.origin);
  expect(links).toEqual(['https://kalvio.example/callback?code=3', 'kalvio://intake/1']);
  await closed;

  stop();
  receive('kalvio://intake/2', window, location.origin);
  expect(links).toHaveLength(2);
});

it('fails when the browser keeps the window from opening', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null);
  await expect(linking.openInAppBrowser('https://provider.example')).rejects.toThrow('did not open');
});
