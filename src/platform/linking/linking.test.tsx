import { afterEach, expect, it, vi } from 'vitest';
import { linking } from './index';

afterEach(() => vi.restoreAllMocks());

function receive(kalvioLink: unknown, source: unknown, origin: string) {
  const event = new MessageEvent('message', { data: { kalvioLink }, origin });
  Object.defineProperty(event, 'source', { value: source });
  window.dispatchEvent(event);
}

/** Has the browser open windows, and gives the one that it opens. */
function allowWindow() {
  let isClosed = false;
  const close = () => {
    isClosed = true;
  };
  const replace = vi.fn();
  const opened: Window = Object.create(window, {
    closed: { get: () => isClosed },
    close: { value: close },
    location: { value: { replace } },
  });
  vi.spyOn(window, 'open').mockReturnValue(opened);
  return { opened, replace };
}

it('takes links from the page itself, and from the window it opened only that window’s own address', async () => {
  const { opened, replace } = allowWindow();
  const links: string[] = [];
  const stop = linking.onUrl((url) => links.push(url));
  const closed = linking.openInAppBrowser(Promise.resolve('https://provider.example/authorize'));

  receive('https://kalvio.example/callback?code=1', {}, 'https://kalvio.example');
  receive('https://kalvio.example/callback?code=2', opened, 'https://provider.example');
  receive('https://kalvio.example/callback?code=2', opened, 'https://kalvio.ex');
  receive('not an address', opened, 'https://provider.example');
  receive(7, window, location.origin);
  expect(links).toEqual([]);
  expect(opened.closed).toBe(false);

  receive('https://kalvio.example/callback?code=3', opened, 'https://kalvio.example');
  receive('kalvio://intake/1', window, location.origin);
  expect(links).toEqual(['https://kalvio.example/callback?code=3', 'kalvio://intake/1']);
  await closed;
  expect(replace).toHaveBeenCalledExactlyOnceWith('https://provider.example/authorize');

  stop();
  receive('kalvio://intake/2', window, location.origin);
  expect(links).toHaveLength(2);
});

it('fails when the browser keeps the window from opening', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null);
  const address = Promise.resolve('https://provider.example');
  await expect(linking.openInAppBrowser(address)).rejects.toThrow('did not open');
});

it('leaves no empty window behind when no address follows', async () => {
  const { opened, replace } = allowWindow();
  await linking.openInAppBrowser(Promise.reject(new Error('No address')));
  expect(opened.closed).toBe(true);
  expect(replace).not.toHaveBeenCalled();
});
