/** The box in which the chart is drawn. */
export const CHART = { width: 340, height: 174, baseline: 148, datesAt: 168 } as const;

const PLOT_HEIGHT = 130;
const FIRST_X = 36;
const LAST_X = 322;
const ONLY_X = 179;
const LEAST_BAND = 8;
/** Kilograms that stay free above and below. */
const MARGIN_KG = 0.3;
const LEAST_SPAN_KG = 0.5;
const EMPTY_RANGE = { low: 0, high: 10 };

export interface Targets {
  min?: number;
  max?: number;
}

export interface ChartShape {
  /** In the order of the weights. */
  points: { x: number; y: number }[];
  /** Between the two targets, where there are both. */
  band: { top: number; bottom: number; height: number } | null;
}

/**
 * Places weights between the lowest and the highest that the chart shows, targets included. They stand at equal
 * distances, however much time lies between them.
 */
export function chartShape(weightsKg: readonly number[], { min, max }: Targets): ChartShape {
  const shown = [...weightsKg, min, max].filter((weight) => weight !== undefined);
  const low = shown.length > 0 ? Math.max(0, Math.min(...shown) - MARGIN_KG) : EMPTY_RANGE.low;
  const high = shown.length > 0 ? Math.max(...shown) + MARGIN_KG : EMPTY_RANGE.high;
  const span = Math.max(high - low, LEAST_SPAN_KG);
  const heightOf = (weight: number) => CHART.baseline - ((weight - low) / span) * PLOT_HEIGHT;

  const step = (LAST_X - FIRST_X) / (weightsKg.length - 1);
  const points = weightsKg.map((weight, index) => ({
    x: weightsKg.length === 1 ? ONLY_X : FIRST_X + index * step,
    y: heightOf(weight),
  }));
  if (min === undefined || max === undefined) return { points, band: null };
  const top = heightOf(max);
  const bottom = heightOf(min);
  return { points, band: { top, bottom, height: Math.max(bottom - top, LEAST_BAND) } };
}

/** Tells which dates can be written below their points without running into one another. The newest always is. */
export function readableDates(count: number, labelWidth: number): boolean[] {
  const step = (LAST_X - FIRST_X) / Math.max(1, count - 1);
  const every = Math.max(1, Math.ceil(labelWidth / step));
  return Array.from({ length: count }, (_, index) => (count - 1 - index) % every === 0);
}
