// Serves a browser build. A path without a file gets the app itself, which then opens the screen of that address.
import { createReadStream, existsSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import path from 'node:path';
import { OFFLINE_WORKER } from './offline/addOfflineWorker.mjs';

const types = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.wav': 'audio/wav',
};

function findFile(folder, url) {
  let name;
  try {
    name = decodeURIComponent(new URL(url, 'http://localhost').pathname);
  } catch {
    return null;
  }
  const file = path.join(folder, path.normalize(name));
  const inside = file.startsWith(folder + path.sep);
  return inside && !path.basename(file).startsWith('.') && existsSync(file) && statSync(file).isFile()
    ? file
    : null;
}

/**
 * Listens on `port`, or on the next free one when it is taken; answers the port. With `keptOffline` off, browsers get
 * an offline worker that does nothing.
 */
export function serve(folder, port, { tries = 20, keptOffline = true } = {}) {
  const server = createServer((request, response) => {
    if (!keptOffline && OFFLINE_WORKER.test(request.url ?? '')) {
      response.writeHead(200, { 'Content-Type': types['.js'] }).end();
      return;
    }
    const file = findFile(folder, request.url ?? '/');
    const isAsset = /\.\w+$/.test((request.url ?? '').split('?')[0]);
    if (!file && isAsset) {
      response.writeHead(404).end();
      return;
    }
    const served = file ?? path.join(folder, 'index.html');
    response.writeHead(200, {
      'Content-Type': types[path.extname(served)] ?? 'application/octet-stream',
      // The names under _expo and assets carry a digest of their content.
      'Cache-Control': /[/\\](_expo|assets)[/\\]/.test(served)
        ? 'public, max-age=31536000, immutable'
        : 'no-cache',
    });
    createReadStream(served).pipe(response);
  });
  return new Promise((resolve, reject) => {
    server.once('error', (error) => {
      if (error.code === 'EADDRINUSE' && tries > 0)
        resolve(serve(folder, port + 1, { tries: tries - 1, keptOffline }));
      else reject(error);
    });
    server.listen(port, '127.0.0.1', () => resolve({ server, port: server.address().port }));
  });
}
