const DOUBLE_PRESS_MS = 400;

const underWay = new Set<string>();

/** Starts an export unless the same one is under way. */
export async function exportOnce(name: string, start: () => Promise<void>): Promise<void> {
  if (underWay.has(name)) return;
  underWay.add(name);
  try {
    await start();
  } finally {
    // A quick one is done before the second tap of a double press.
    setTimeout(() => underWay.delete(name), DOUBLE_PRESS_MS);
  }
}
