import { fileURLToPath } from 'node:url';
import { createViteServer } from 'vitest/node';

const root = fileURLToPath(new URL('../..', import.meta.url));

/** Node 20 runs no TypeScript by itself: the tests' tool loads it here too, with the same import paths. */
export async function loadModule(path) {
  const loader = await createViteServer({
    configFile: false,
    root,
    logLevel: 'error',
    appType: 'custom',
    server: { middlewareMode: true, watch: null, ws: false },
    optimizeDeps: { noDiscovery: true },
    resolve: {
      alias: { '@': `${root}src` },
      extensions: ['.web.ts', '.ts', '.js', '.json'],
    },
  });
  return loader.ssrLoadModule(path);
}
