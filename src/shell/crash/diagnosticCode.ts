const LONGEST_NAME = 40;
const LONGEST_MESSAGE = 120;
const LONGEST_FRAME = 60;
const MASK = '[redacted]';

const EMAIL = /[a-z0-9._%+-]+@[a-z0-9.-]+\.[a-z]{2,}/gi;
const BEARER_TOKEN = /Bearer\s+\S+/gi;
/** Invite and sign-in links carry their token in the address, and the router names only its path. */
const LINK = /(?:\b[a-z][a-z0-9+.-]*:\/\/|\/(?=(?:invite|join|oauth-callback)\b))[^\s"']+/gi;
/** A browser names the whole address of a script, of which its name is enough. */
const FOLDER = /\b[a-z][a-z0-9+.-]*:\/\/\S*\//gi;
/** Engines quote the text that they could not read, and that is the family's own. */
const QUOTED = /"[^"]+"/g;

/** Says in one short line what failed and where, without anything that tells who uses the app. */
export function formatSafeDiagnostic(error: unknown, stack?: string | null): string {
  const { name, message } = readError(error);
  const safeMessage = message
    .replace(EMAIL, MASK)
    .replace(BEARER_TOKEN, `Bearer ${MASK}`)
    .replace(LINK, MASK)
    .replace(QUOTED, `"${MASK}"`)
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, LONGEST_MESSAGE);
  const frame = stack
    ?.split('\n')
    .map((line) => line.trim())
    .find((line) => line.startsWith('at ') || line.startsWith('in '))
    ?.replace(FOLDER, '')
    .slice(0, LONGEST_FRAME);
  return [
    [(name || 'Error').slice(0, LONGEST_NAME), safeMessage].filter(Boolean).join(': '),
    ...(frame ? [frame] : []),
  ].join(' · ');
}

/** Anything can be thrown. */
function readError(error: unknown): { name: string; message: string } {
  if (error instanceof Error) return { name: String(error.name), message: String(error.message ?? '') };
  return { name: '', message: typeof error === 'string' ? error : '' };
}
