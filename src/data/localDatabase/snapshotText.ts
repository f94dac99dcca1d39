import type { AppSnapshot } from '@/domain/records/snapshot';

/** Small enough that a change rewrites little, large enough that comparing and joining blocks costs nothing. */
const BLOCK_SIZE = 250;

/**
 * Blocks are filled up with blanks to a multiple of this. A record that grows by a few characters then leaves
 * the text as long as it was and everything behind it in its place, and SQLite, which compares before it
 * writes, writes one page instead of megabytes.
 */
const LENGTH_STEP = 4096;

/** Neighbouring records of a list with their JSON text, without the brackets. */
interface Block {
  records: readonly unknown[];
  text: string;
}

/**
 * Makes a function that writes a family as JSON. A save writes all of it, megabytes, where one record changed:
 * so the text is remembered, and only the blocks around changed records are made anew. That relies on records
 * being values: one that was changed in place would be saved as it was before.
 */
export function createSnapshotWriter(): (snapshot: AppSnapshot) => string {
  const blocksByField = new Map<string, Block[]>();

  function writeList(field: string, records: readonly unknown[]): string {
    const former = blocksByField.get(field) ?? [];
    const blocks: Block[] = [];
    for (let start = 0; start < records.length; start += BLOCK_SIZE) {
      const present = records.slice(start, start + BLOCK_SIZE);
      const known = former[blocks.length];
      blocks.push(known && isSame(known.records, present) ? known : writeBlock(present));
    }
    blocksByField.set(field, blocks);
    return `[${chain(blocks.map(({ text }) => text))}]`;
  }

  return (snapshot) => {
    const fields = Object.entries(snapshot)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => {
        const text = Array.isArray(value) ? writeList(name, value) : JSON.stringify(value);
        return `${JSON.stringify(name)}:${text}`;
      });
    return `{${chain(fields)}}`;
  };
}

/**
 * Like `join(',')`, with which V8 copies the megabytes at once: what `+=` adds is put together only when it is read. For
 * a template, Hermes would copy all that came before with each further text.
 */
function chain(texts: string[]): string {
  let chained = '';
  for (const text of texts) {
    if (chained) chained += ',';
    chained += text;
  }
  return chained;
}

function writeBlock(records: readonly unknown[]): Block {
  const text = JSON.stringify(records).slice(1, -1);
  return { records, text: text.padEnd(Math.ceil(text.length / LENGTH_STEP) * LENGTH_STEP) };
}

function isSame(former: readonly unknown[], present: readonly unknown[]): boolean {
  return former.length === present.length && former.every((record, index) => record === present[index]);
}
