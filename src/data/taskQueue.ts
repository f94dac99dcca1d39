export interface TaskQueue {
  /** Runs the task once all earlier ones have ended, and gives its outcome. A failed task does not stop the queue. */
  add<Result>(task: () => Promise<Result>): Promise<Result>;
  /** Ends with the last task asked for so far, however it ends. */
  settled(): Promise<void>;
}

export function createTaskQueue(): TaskQueue {
  let last: Promise<void> = Promise.resolve();
  return {
    add(task) {
      const outcome = last.then(task);
      last = outcome.then(
        () => {},
        () => {},
      );
      return outcome;
    },
    settled: () => last,
  };
}
