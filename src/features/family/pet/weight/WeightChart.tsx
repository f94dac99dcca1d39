import { Fragment } from 'react';
import { View } from 'react-native';
import Svg, { Circle, Line, Polyline, Rect, Text as SvgText } from 'react-native-svg';
import { formatShortDateLocalized } from '@/core/dates';
import { formatDecimalLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import type { WeightRecord } from '@/domain/records/care';
import { CHART, chartShape, readableDates, type Targets } from './chartShape';

const BAND = { x: 30, width: 298, radius: 8 };
const FONT_SIZE = 10;
/** Of a letter, at most, in parts of the font's size. */
const LETTER_WIDTH = 0.6;
const SPACE_BETWEEN_DATES = 6;

interface WeightChartProps {
  /** The newest last. */
  weights: readonly WeightRecord[];
  targets: Targets;
}

/** The pet's weight over time, and between what it should lie. */
export function WeightChart({ weights, targets }: WeightChartProps) {
  const { colors, isDark, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { points, band } = chartShape(
    weights.map(({ weightKg }) => weightKg),
    targets,
  );
  const dates = weights.map(({ dateIso }) => formatShortDateLocalized(dateIso, locale));
  const longest = Math.max(0, ...dates.map((date) => date.length));
  const showsDate = readableDates(dates.length, longest * FONT_SIZE * LETTER_WIDTH + SPACE_BETWEEN_DATES);
  const label = {
    fill: colors.onSurfaceVariant,
    fontSize: FONT_SIZE,
    fontFamily: typography.labelSm.fontFamily,
  };
  const target = (weight: number | undefined) => formatDecimalLocalized(weight ?? 0, 1, locale);
  return (
    // What it shows stands in the log below as well.
    <View role="img" aria-label={t('weight.dynamicsTitle')}>
      <Svg width="100%" height={CHART.height} viewBox={`0 0 ${CHART.width} ${CHART.height}`}>
        {band && (
          <>
            <Rect
              x={BAND.x}
              y={band.top}
              width={BAND.width}
              height={band.height}
              rx={BAND.radius}
              fill={colors.successContainer}
              fillOpacity={isDark ? 0.4 : 0.7}
            />
            <SvgText {...label} x={4} y={band.top + 4}>
              {target(targets.max)}
            </SvgText>
            <SvgText {...label} x={4} y={band.bottom + 4}>
              {target(targets.min)}
            </SvgText>
          </>
        )}
        <Line x1={30} y1={CHART.baseline} x2={328} y2={CHART.baseline} stroke={colors.outlineVariant} />
        {points.length > 1 && (
          <Polyline
            points={points.map(({ x, y }) => `${x},${y}`).join(' ')}
            fill="none"
            stroke={colors.primary}
            strokeWidth={2.5}
            strokeLinejoin="round"
          />
        )}
        {points.map(({ x, y }, index) => (
          <Fragment key={weights[index].id}>
            <Circle
              cx={x}
              cy={y}
              r={5.5}
              fill={colors.primary}
              stroke={colors.surfaceLowest}
              strokeWidth={2}
            />
            {showsDate[index] && (
              <SvgText {...label} x={x} y={CHART.datesAt} textAnchor="middle">
                {dates[index]}
              </SvgText>
            )}
          </Fragment>
        ))}
      </Svg>
    </View>
  );
}
