/*
 * Before each file's contents the pool keeps the file's name, its flags and a digest of both. One wrong bit there, and it
 * takes the file for an unused one and empties it. So a wrong bit is looked for before the pool sees the file.
 */

const NAME_AND_FLAGS_SIZE = 516;
const FLAGS_OFFSET = 512;
const HEADER_SIZE = 524;
const CONTENTS_OFFSET = 4096;
/** Marks a header with a digest. Others have none, and cannot be told to be wrong. */
const HAS_DIGEST = 0x80;

/** What the browser's file handles have in a worker. */
export interface FileAccess {
  close(): void;
  getSize(): number;
  read(buffer: Uint8Array, options: { at: number }): number;
  write(buffer: Uint8Array, options: { at: number }): number;
}

/** Fails when the name of a file with contents cannot be restored: the pool would empty it. */
export function mendHeader(file: FileAccess): void {
  const header = new Uint8Array(HEADER_SIZE);
  file.read(header, { at: 0 });
  // Without a name it is unused, or was being deleted.
  if (header[0] === 0 || file.getSize() <= CONTENTS_OFFSET || isIntact(header)) return;
  if (!mendOneBit(header)) throw new Error('The name of a database file is damaged');
  file.write(header, { at: 0 });
}

function mendOneBit(header: Uint8Array): boolean {
  for (let bit = 0; bit < HEADER_SIZE * 8; bit++) {
    header[bit >> 3] ^= 1 << (bit & 7);
    if (isIntact(header)) return true;
    header[bit >> 3] ^= 1 << (bit & 7);
  }
  return false;
}

/** The digest is the pool's own. */
function isIntact(header: Uint8Array): boolean {
  const view = new DataView(header.buffer);
  let [first, second] = [0, 0];
  if (view.getUint32(FLAGS_OFFSET) & HAS_DIGEST) {
    [first, second] = [0xdeadbeef, 0x41c6ce57];
    for (const byte of header.subarray(0, NAME_AND_FLAGS_SIZE)) {
      first = Math.imul(first ^ byte, 2654435761);
      second = Math.imul(second ^ byte, 104729);
    }
  }
  return (
    view.getUint32(NAME_AND_FLAGS_SIZE, true) === first >>> 0 &&
    view.getUint32(NAME_AND_FLAGS_SIZE + 4, true) === second >>> 0
  );
}
