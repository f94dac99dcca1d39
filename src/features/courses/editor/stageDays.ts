import type { TitrationStep } from '@/domain/records/course';

/** Days of the course, counted from 1. */
export interface StageDays {
  start: number;
  end: number;
}

/** Gives the days of each stage. Stages that count cycles have none: the two kinds run beside each other. */
export function stageDays(steps: readonly TitrationStep[]): Array<StageDays | null> {
  let end = 0;
  return steps.map(({ durationValue, isCycles }) => {
    if (isCycles) return null;
    const start = end + 1;
    end += durationValue;
    return { start, end };
  });
}
