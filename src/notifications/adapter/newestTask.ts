export interface NewestTaskQueue {
  /** Answers `skipped` when a later task came before this one's turn. */
  replaceable<Answer>(task: () => Promise<Answer>, skipped: Answer): Promise<Answer>;
  /** Always runs, and like any task drops those that still wait before it. */
  certain<Answer>(task: () => Promise<Answer>): Promise<Answer>;
}

/** Runs one task at a time, in order; of those that pile up meanwhile only the newest. */
export function createNewestTaskQueue(): NewestTaskQueue {
  let lastDone: Promise<unknown> = Promise.resolve();
  let newest = 0;

  function enqueue<Answer>(task: (isNewest: boolean) => Promise<Answer>): Promise<Answer> {
    newest += 1;
    const turn = newest;
    const answer = lastDone.then(() => task(turn === newest));
    lastDone = answer.catch(() => {});
    return answer;
  }

  return {
    replaceable: (task, skipped) => enqueue(async (isNewest) => (isNewest ? task() : skipped)),
    certain: (task) => enqueue(task),
  };
}
