import { setUp } from './setup.mjs';

setUp();
const { buildWeb } = await import('./buildWeb.mjs');
const { serve } = await import('./serve.mjs');

console.log('Building the app…');
const folder = await buildWeb('web');
const { port } = await serve(folder, Number(process.env.PORT) || 8080);
console.log(`\nKalvio runs at http://localhost:${port}\nCtrl+C ends it.`);
