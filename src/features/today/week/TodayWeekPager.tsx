import { useEffect, useLayoutEffect, useState } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { FittedText } from '@/components/controls/FittedText';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import {
  formatMonthYearLocalized,
  formatShortDateLocalized,
  shortWeekdayLocalized,
  todayIso,
  weekDatesAround,
} from '@/core/dates';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, IconButton, type Palette, useBreakpoint, useTheme } from '@/design';
import { noBrowserRing, ringBorder, useFocusRing } from '@/design/useFocusRing';
import type { CoursesById, DayIndicator } from '@/domain/intakes/dayProgress';
import type { IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { MembersById } from '../todayTypes';
import { monthOf } from './monthGrid';
import { weekIndicators } from './weekIndicators';
import { createWeekSlide } from './weekSlide';

const SMALLEST_MONTH = 0.75;

export interface TodayWeekPagerProps {
  selectedDateIso: string;
  today: string;
  /** All slots of the family. */
  intakeSlots: readonly IntakeSlot[];
  medsById: CoursesById;
  membersById: MembersById;
  currentUser: FamilyMember | undefined;
  /** Whose intakes the dots tell of. */
  shownMemberIds: ReadonlySet<string>;
  onSelectDate: (dateIso: string) => void;
  onOpenMonth: () => void;
}

/** Chooses the day: by month, by week and by the strip of seven days. */
export function TodayWeekPager({
  selectedDateIso,
  today,
  intakeSlots,
  medsById,
  membersById,
  currentUser,
  shownMemberIds,
  onSelectDate,
  onOpenMonth,
}: TodayWeekPagerProps) {
  const { colors, radius, spacing } = useTheme().theme;
  const { isExpanded } = useBreakpoint();
  const { t } = useAppTranslation('today');
  const slide = useWeekSlide(selectedDateIso, onSelectDate);
  const dates = weekDatesAround(selectedDateIso);
  const indicators = weekIndicators(dates, intakeSlots, {
    currentUser,
    shownMemberIds,
    medsById,
    membersById,
  });

  const goToToday = () => {
    // Read afresh: the screen may have been drawn before midnight.
    const date = todayIso();
    if (date === selectedDateIso) return;
    if (dates.includes(date)) onSelectDate(date);
    else slide.shift(selectedDateIso < date ? 1 : -1, date);
  };

  return (
    <View style={{ gap: spacing.sm }}>
      <View style={[styles.row, styles.wrapping]}>
        <MonthButton selectedDateIso={selectedDateIso} onPress={onOpenMonth} />
        <View style={styles.arrows}>
          <IconButton
            icon="sys-chevron-left-glyph"
            repeatable
            testID="week-prev-btn"
            accessibilityLabel={t('weekPager.previousWeek')}
            onPress={() => slide.shift(-1)}
          />
          <IconButton
            icon="sys-chevron-right-glyph"
            repeatable
            testID="week-next-btn"
            accessibilityLabel={t('weekPager.nextWeek')}
            onPress={() => slide.shift(1)}
          />
        </View>
        <Button
          label={t('weekPager.today')}
          icon="sys-calendar"
          variant="tonal"
          size="sm"
          testID="today-jump-btn"
          onPress={goToToday}
        />
      </View>
      <View
        {...slide.panHandlers}
        onLayout={(event) => slide.measure(event.nativeEvent.layout.width)}
        style={[
          styles.window,
          { borderRadius: radius.lg },
          isExpanded && { padding: 6, backgroundColor: colors.surfaceLow },
        ]}
      >
        <Animated.View style={[styles.row, styles.strip, slide.style]}>
          {dates.map((date, index) => (
            <DayCell
              key={date}
              dateIso={date}
              isSelected={date === selectedDateIso}
              isToday={date === today}
              indicator={indicators[index]}
              onPress={() => {
                if (!slide.endsSwipe()) onSelectDate(date);
              }}
            />
          ))}
        </Animated.View>
      </View>
    </View>
  );
}

function useWeekSlide(selectedDateIso: string, onSelectDate: (dateIso: string) => void) {
  const { reduceMotion } = useTheme().theme;
  const [slide] = useState(createWeekSlide);
  useLayoutEffect(() => slide.update({ selectedDateIso, isStill: reduceMotion, onSelectDate }));
  useEffect(() => slide.cancel, [slide]);
  return slide;
}

interface MonthButtonProps {
  selectedDateIso: string;
  onPress: () => void;
}

function MonthButton({ selectedDateIso, onPress }: MonthButtonProps) {
  const { colors, componentSizes, radius, spacing, typography } = useTheme().theme;
  const { locale } = useAppTranslation();
  const { year, month } = monthOf(selectedDateIso);
  return (
    <PressArea
      aria-haspopup="dialog"
      testID="today-month-btn"
      onPress={onPress}
      style={[styles.month, { minHeight: componentSizes.touchMin, gap: spacing.xs, borderRadius: radius.sm }]}
    >
      <FittedText
        minimumScale={SMALLEST_MONTH}
        style={[typography.titleMd, styles.shrinking, { color: colors.onSurface }]}
      >
        {formatMonthYearLocalized(year, month - 1, locale)}
      </FittedText>
      <View style={styles.pointingDown}>
        <DecorativeIcon
          name="sys-chevron-right"
          appearance="glyph"
          size={18}
          color={colors.onSurfaceVariant}
        />
      </View>
    </PressArea>
  );
}

interface DayCellProps {
  dateIso: string;
  isSelected: boolean;
  isToday: boolean;
  indicator: DayIndicator;
  onPress: () => void;
}

const indicatorTexts: Record<Exclude<DayIndicator, 'EMPTY'>, TextKey<'ui'>> = {
  ALL_TAKEN: 'intakeStatus.taken',
  HAS_MISSED: 'intakeStatus.missed',
  IN_PROGRESS: 'intakeStatus.planned',
};

function dotColor(indicator: DayIndicator, colors: Palette): string {
  switch (indicator) {
    case 'ALL_TAKEN':
      return colors.success;
    case 'HAS_MISSED':
      return colors.error;
    case 'IN_PROGRESS':
      return colors.outline;
    case 'EMPTY':
      return 'transparent';
  }
}

function DayCell({ dateIso, isSelected, isToday, indicator, onPress }: DayCellProps) {
  const { colors, opacity, radius, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  const weekday = shortWeekdayLocalized(dateIso, locale);
  const spoken = [weekday, formatShortDateLocalized(dateIso, locale)];
  if (indicator !== 'EMPTY') spoken.push(t(indicatorTexts[indicator]));

  const border = () => {
    if (focused) return ringBorder(colors);
    return isToday && !isSelected ? { borderColor: colors.primary } : undefined;
  };
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={spoken.join(', ')}
      accessibilityState={{ selected: isSelected }}
      aria-pressed={isSelected}
      aria-current={isToday ? 'date' : undefined}
      testID={`date-pager-${dateIso}`}
      onPress={onPress}
      style={({ pressed }) => [
        styles.day,
        noBrowserRing,
        { borderRadius: radius.md, opacity: pressed ? opacity.pressed : 1 },
        isSelected && { backgroundColor: colors.primary },
        border(),
      ]}
    >
      <Text
        numberOfLines={1}
        style={[typography.labelMd, { color: isSelected ? colors.onPrimary : colors.onSurfaceVariant }]}
      >
        {weekday}
      </Text>
      <Text
        style={[
          typography.titleMd,
          typography.tabular,
          { color: isSelected ? colors.onPrimary : colors.onSurface },
        ]}
      >
        {Number(dateIso.slice(-2))}
      </Text>
      <View
        aria-hidden
        style={[styles.dot, { backgroundColor: isSelected ? colors.onPrimary : dotColor(indicator, colors) }]}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  month: { ...restOfRow(120), flexDirection: 'row', alignItems: 'center' },
  // The buttons are larger than their pictures, which a phone's narrow line has no room for.
  arrows: { flexDirection: 'row', marginLeft: -8, marginRight: -2 },
  shrinking: { flexShrink: 1 },
  pointingDown: { transform: [{ rotate: '90deg' }] },
  // @ts-expect-error Browsers alone know it. They would take a sideways swipe for their own, and end the gesture.
  window: { overflow: 'hidden', touchAction: 'pan-y' },
  strip: { gap: 4 },
  day: {
    flex: 1,
    alignItems: 'center',
    gap: 2,
    paddingVertical: 6,
    borderWidth: 1.5,
    borderColor: 'transparent',
  },
  dot: { width: 6, height: 6, borderRadius: 3 },
});
