const MAX_LENGTH = 96;
/** A longer ending is no file type. */
const MAX_ENDING_LENGTH = 10;

// Control characters, and what file systems keep for themselves.
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is looked for
const FORBIDDEN = /[\u0000-\u001f\u007f<>:"|?*]/g;

/**
 * Makes a file name of any text: the last part of a path, without what a file system refuses. The extension
 * serves only when nothing is left of the name.
 */
export function sanitizeExportFileName(name: string | null | undefined, extension = 'txt'): string {
  const lastPart = (name ?? '').replaceAll('\\', '/').split('/').at(-1) ?? '';
  const safeName = lastPart
    .replace(FORBIDDEN, '')
    .replace(/\.{2,}/g, '.')
    .replace(/^\.+/, '')
    .trim();
  if (!safeName) return `kalvio-export.${extension.replace(/[^A-Za-z0-9]/g, '').toLowerCase() || 'txt'}`;
  return shorten(safeName);
}

function shorten(name: string): string {
  if (name.length <= MAX_LENGTH) return name;
  const ending = name.includes('.') ? name.slice(name.lastIndexOf('.')) : '';
  return ending.length > MAX_ENDING_LENGTH
    ? name.slice(0, MAX_LENGTH)
    : name.slice(0, MAX_LENGTH - ending.length) + ending;
}
