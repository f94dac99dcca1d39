// What the bundler's browser build does one after the other, and a browser can do side by side.
import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

const SCRIPTS = '_expo/static/js/web';

/** More gain nothing: the database is no sooner ready. */
const MAIN_PIECES = 5;

/** Each module of a script begins a line in this way. */
const BEFORE_MODULE = /^(?=__d\(function\()/m;

export function speedUpStart(build) {
  const folder = path.join(build, SCRIPTS);
  const page = path.join(build, 'index.html');
  writeFileSync(page, withMainInPieces(withEarlyDatabase(readFileSync(page, 'utf8'), folder), folder));
}

/**
 * A worker that the app's code starts has to wait until that code has run. Started by the page itself, the database is
 * ready by then. Safari keeps a page for its back button that is left while it loads, and tells it by the first of these
 * events only. Its worker would hold the family's files.
 */
function withEarlyDatabase(page, folder) {
  const start = `<script>
      databaseWorker = new Worker('/${SCRIPTS}/${findScript(folder, 'database')}');
      databaseWorker.onerror = () => (databaseWorker = undefined);
      onbeforeunload = () => {
        databaseWorker?.terminate();
        databaseWorker = undefined;
      };
      onpageshow = ({ persisted }) => persisted && location.reload();
    </script>`;
  return replaced(page, '</head>', `  ${start}\n  </head>`);
}

/** A browser reads each script on a thread of its own, and runs them in their order. */
function withMainInPieces(page, folder) {
  const main = findScript(folder, 'main');
  const pieces = cutBetweenModules(readFileSync(path.join(folder, main), 'utf8'), MAIN_PIECES);
  const names = pieces.map((_, index) => main.replace(/\.js$/, `-${index + 1}of${pieces.length}.js`));
  for (const [index, name] of names.entries()) writeFileSync(path.join(folder, name), pieces[index]);
  rmSync(path.join(folder, main));
  const tag = (name) => `<script src="/${SCRIPTS}/${name}" defer></script>`;
  return replaced(page, tag(main), names.map(tag).join(''));
}

/** Cuts a script into pieces of about one length. */
function cutBetweenModules(script, count) {
  const pieces = [''];
  for (const module of script.split(BEFORE_MODULE)) {
    if (pieces.at(-1).length >= script.length / count) pieces.push('');
    pieces[pieces.length - 1] += module;
  }
  return pieces;
}

function findScript(folder, name) {
  const file = readdirSync(folder).find((one) => one.startsWith(`${name}-`) && one.endsWith('.js'));
  if (!file) throw new Error(`The build has no script "${name}"`);
  return file;
}

/** Another version of the bundler may write another page: better no build than one that does not start. */
function replaced(page, former, present) {
  if (!page.includes(former)) throw new Error(`The built page lacks ${former}`);
  return page.replace(former, present);
}
