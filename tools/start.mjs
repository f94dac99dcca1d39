/*
 * Builds the web app, serves it and prints its address, with a warning if the port differs from
 * the wanted one.
 */
import { setUp } from './setup.mjs';

setUp();
/**
 * Static imports would load these modules before setUp() has run.
 */
const { buildWeb } = await import('./buildWeb.mjs');
const { serve } = await import('./serve.mjs');

console.log('Building the app…');
const folder = await buildWeb('web');
/**
 * Unset, 0 or non-numeric gives 8080.
 */
const usualPort = Number(process.env.PORT) || 8080;
const { port } = await serve(folder, usualPort);
if (port !== usualPort) {
  console.warn(
    `\nPort ${usualPort} is taken, so Kalvio has moved to ${port}. A browser keeps its data for each address:` +
      `\na family saved at http://localhost:${usualPort} is not lost, but does not show here.` +
      `\nTo see it, end what runs on port ${usualPort} (another Kalvio, perhaps) and start again.`,
  );
}
console.log(`\nKalvio runs at http://localhost:${port}\nCtrl+C ends it.`);
