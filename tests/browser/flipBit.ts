import { expect, type Page } from '@playwright/test';

/** Where the database itself begins in the file that a browser keeps of it. */
export const CONTENTS_OFFSET = 4096;

/** Leaves the app and turns one bit of a database's file over. */
export async function flipBit(page: Page, name: string, at: number): Promise<void> {
  await page.goto('/metadata.json');
  // The app's worker takes a moment to let go of the file.
  await expect.poll(() => page.evaluate(flip, { name, at }).catch(() => false)).toBe(true);
}

async function flip({ name, at }: { name: string; at: number }): Promise<boolean> {
  const root = await navigator.storage.getDirectory();
  const pool = await (await root.getDirectoryHandle('.opfs-sahpool')).getDirectoryHandle('.opaque');
  for await (const handle of pool.values()) {
    if (!(handle instanceof FileSystemFileHandle)) continue;
    const file = await handle.getFile();
    const beginning = await file.slice(0, name.length + 2).text();
    if (beginning !== `/${name}\0`) continue;
    const [byte] = new Uint8Array(await file.slice(at, at + 1).arrayBuffer());
    const writable = await handle.createWritable({ keepExistingData: true });
    await writable.write({ type: 'write', position: at, data: Uint8Array.of(byte ^ 4) });
    await writable.close();
    return true;
  }
  return false;
}
