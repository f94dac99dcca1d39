/** The phone's key store fails now and then for a moment, above all right after a start. */
const WAITS_MS = [150, 350];

/** Tries up to three times, and fails with the last error. */
export async function withRetries<Result>(attempt: () => Promise<Result>): Promise<Result> {
  for (const wait of WAITS_MS) {
    try {
      return await attempt();
    } catch {
      await new Promise((resolve) => setTimeout(resolve, wait));
    }
  }
  return attempt();
}
