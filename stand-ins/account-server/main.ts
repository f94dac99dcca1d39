/*
 * Runs the account server as a process of its own, set up by environment variables. If a file is
 * named, its data is read once at the start; after that changes go only from memory to the file,
 * through `save`.
 */
import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { startAccountServer } from './startAccountServer';

const {
  PORT,
  HOST,
  KALVIO_SERVER_FILE: file,
  KALVIO_SERVER_ORIGIN: origin,
  KALVIO_SERVER_OFFERS_UPDATE: offersUpdate,
} = process.env;

let isSaveDue = false;

/** Changes that come close together are saved once. */
function save(): void {
  if (!file || isSaveDue) return;
  isSaveDue = true;
  setTimeout(() => {
    isSaveDue = false;
    // Written beside the old file and then renamed over it, so an interrupted write leaves the
    // last whole state in place.
    writeFileSync(`${file}.new`, JSON.stringify(server.data));
    renameSync(`${file}.new`, file);
  }, 200);
}

const server = await startAccountServer({
  port: Number(PORT) || 8787,
  host: HOST,
  origin,
  data: file && existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : undefined,
  offersUpdate: offersUpdate === 'true',
  log: console.log,
  onChange: save,
});

console.log(`The account server's stand-in listens at ${server.url}
The app talks to it when it was built with KALVIO_WEB_ORIGIN=${origin ?? server.url}
Ctrl+C ends it.`);
