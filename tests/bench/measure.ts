import { test } from 'vitest';

/** One line of the bench. `prepare` is not measured; what it returns is. */
export interface BenchRow {
  name: string;
  prepare: () => (() => unknown) | Promise<() => unknown>;
  runs?: number;
}

const WARM_UP_RUNS = 3;
const DEFAULT_RUNS = 25;

/** A fixed piece of work of the app's kind, by which machines are compared: copying, sorting and reading records. */
function reference() {
  const records = Array.from({ length: 20_000 }, (_, i) => ({
    id: `record_${(i * 7919) % 20_000}`,
    value: i % 97,
  }));
  const sorted = records
    .map((record) => ({ ...record, value: record.value + 1 }))
    .sort((a, b) => (a.id < b.id ? -1 : 1));
  return JSON.parse(JSON.stringify(sorted)).length;
}

async function medianMs(work: () => unknown, runs: number): Promise<number> {
  const times: number[] = [];
  for (let i = -WARM_UP_RUNS; i < runs; i++) {
    const start = performance.now();
    await work();
    if (i >= 0) times.push(performance.now() - start);
  }
  return times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;
}

/** Measures the rows and prints each as a multiple of the reference, so that runs on two machines compare. */
export function bench(subject: string, rows: BenchRow[]) {
  test(subject, async () => {
    const unit = await medianMs(reference, DEFAULT_RUNS);
    const lines = [`${subject} (reference ${unit.toFixed(2)} ms)`];
    for (const { name, prepare, runs = DEFAULT_RUNS } of rows) {
      const ms = await medianMs(await prepare(), runs);
      lines.push(
        `  ${name.padEnd(52)}${ms.toFixed(2).padStart(9)} ms ${(ms / unit).toFixed(2).padStart(8)} ×`,
      );
    }
    console.log(lines.join('\n'));
  });
}
