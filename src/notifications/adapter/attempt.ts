/** What the device cannot do, it answers with the empty answer: no screen has a use for the reason. */
export async function attempt<Answer>(
  call: () => Promise<Answer | null | undefined> | null | undefined,
  empty: Answer,
): Promise<Answer> {
  try {
    return (await call()) ?? empty;
  } catch {
    return empty;
  }
}

/** Starts all of them at once and waits until each has ended, well or not. */
export async function attemptAll(calls: readonly (() => unknown)[]): Promise<void> {
  await Promise.allSettled(calls.map(async (call) => call()));
}
