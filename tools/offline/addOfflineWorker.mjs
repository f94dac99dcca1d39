// Gives a browser build the service worker that keeps all its files, so that it opens without its server.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';

/** Each after those it builds on. Their browser builds need no bundler: they fill the global `workbox`. */
const WORKBOX = ['core', 'routing', 'strategies', 'precaching', 'range-requests', 'navigation-preload'];

export const OFFLINE_WORKER = /^\/offline-\w+\.js$/;

/** The bundler's note to itself, and workers, which the browser keeps by itself. */
const NOT_KEPT = [/^\/metadata\.json$/, /^\/alarm-notifications\//, OFFLINE_WORKER];

const { resolve } = createRequire(import.meta.url);

const digestOf = (content) => createHash('sha256').update(content).digest('hex').slice(0, 16);

/**
 * The worker's name changes with the build, and only the build's own page knows it. Under one name the browser would
 * fetch the next build's worker by itself, and that would drop the files of a page that is still open.
 */
export function addOfflineWorker(build) {
  const sources = [
    ...WORKBOX.map((name) => resolve(`workbox-${name}/build/workbox-${name}.prod.js`)),
    new URL('worker.js', import.meta.url),
  ].map((file) => readFileSync(file, 'utf8').replace(/^\/\/# sourceMappingURL=.*$/m, ''));
  const files = `const FILES = ${JSON.stringify(listFiles(build))};`;
  const worker = [files, ...sources].join('\n');
  const address = `/offline-${digestOf(worker)}.js`;
  writeFileSync(path.join(build, address), worker);

  const page = path.join(build, 'index.html');
  const tag = /<meta name="offline-worker" content="[^"]*"/;
  const html = readFileSync(page, 'utf8');
  if (!tag.test(html)) throw new Error('The built page has no place for the name of its worker');
  writeFileSync(page, html.replace(tag, `<meta name="offline-worker" content="${address}"`));
}

function listFiles(build) {
  const urls = readdirSync(build, { recursive: true })
    .filter((name) => statSync(path.join(build, name)).isFile())
    .map((name) => `/${name.replaceAll(path.sep, '/')}`)
    .filter((url) => !NOT_KEPT.some((pattern) => pattern.test(url)))
    .sort();
  return urls.map((url) => ({ url, revision: digestOf(readFileSync(path.join(build, url))) }));
}
