import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FittedText } from '@/components/controls/FittedText';
import { CloseArea } from '@/components/layout/CloseArea';
import { ModalLayer } from '@/components/layout/ModalLayer';
import {
  formatMonthYearLocalized,
  formatShortDateLocalized,
  shortWeekdayByIsoIndex,
  shortWeekdayLocalized,
} from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface, IconButton, useTheme } from '@/design';
import { noBrowserRing, ringBorder, useFocusRing } from '@/design/useFocusRing';
import type { MonthCursor } from '../todayTypes';

const SMALLEST_TITLE = 0.82;
const CELL_HEIGHT = 44;
const ISO_WEEKDAYS = [1, 2, 3, 4, 5, 6, 7];

export interface TodayMonthCalendarModalProps {
  visible: boolean;
  monthCursor: MonthCursor;
  /** The month's dates, after an empty cell (null) for each weekday before the first. */
  monthDays: ReadonlyArray<string | null>;
  selectedDateIso: string;
  onShiftMonth: (delta: number) => void;
  onSelectDate: (dateIso: string) => void;
  onClose: () => void;
}

export function TodayMonthCalendarModal({
  visible,
  monthCursor: { year, month },
  monthDays,
  selectedDateIso,
  onShiftMonth,
  onSelectDate,
  onClose,
}: TodayMonthCalendarModalProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const insets = useSafeAreaInsets();
  const title = formatMonthYearLocalized(year, month - 1, locale);

  return (
    <ModalLayer visible={visible} label={title} onRequestClose={onClose} coversStatusBar>
      <View
        style={[
          styles.backdrop,
          { backgroundColor: colors.scrim, padding: spacing.lg, paddingBottom: spacing.lg + insets.bottom },
        ]}
      >
        {/* The glass lets a little through, which must not be letters of the screen behind it. */}
        <View style={[styles.card, { borderRadius: radius.xl, backgroundColor: colors.surface }]}>
          <GlassSurface depth="panel" borderRadius={radius.xl} padding={spacing.md} style={styles.glass}>
            <View style={styles.row}>
              <IconButton
                icon="sys-back"
                repeatable
                testID="month-prev-btn"
                accessibilityLabel={t('modals.calendar.previousMonth')}
                onPress={() => onShiftMonth(-1)}
              />
              <FittedText
                role="heading"
                aria-level={2}
                aria-live="polite"
                minimumScale={SMALLEST_TITLE}
                style={[typography.titleLg, styles.title, { color: colors.onSurface }]}
              >
                {title}
              </FittedText>
              <IconButton
                icon="sys-chevron-right"
                repeatable
                testID="month-next-btn"
                accessibilityLabel={t('modals.calendar.nextMonth')}
                onPress={() => onShiftMonth(1)}
              />
              <IconButton
                icon="sys-close"
                accessibilityLabel={t('modals.calendar.closeA11y')}
                onPress={() => onClose()}
              />
            </View>
            <View aria-hidden style={styles.row}>
              {ISO_WEEKDAYS.map((weekday) => (
                <Text
                  key={weekday}
                  numberOfLines={1}
                  style={[typography.labelMd, styles.weekday, { color: colors.onSurfaceVariant }]}
                >
                  {shortWeekdayByIsoIndex(weekday, locale)}
                </Text>
              ))}
            </View>
            <ScrollView style={styles.scroll} contentContainerStyle={styles.grid}>
              {monthDays.map((date, index) =>
                date === null ? (
                  <View key={`before-${index}`} style={styles.cell} />
                ) : (
                  <DayButton
                    key={date}
                    dateIso={date}
                    isSelected={date === selectedDateIso}
                    onPress={() => {
                      onSelectDate(date);
                      onClose();
                    }}
                  />
                ),
              )}
            </ScrollView>
          </GlassSurface>
        </View>
        <CloseArea label={t('modals.calendar.closeA11y')} onClose={onClose} />
      </View>
    </ModalLayer>
  );
}

interface DayButtonProps {
  dateIso: string;
  isSelected: boolean;
  onPress: () => void;
}

function DayButton({ dateIso, isSelected, onPress }: DayButtonProps) {
  const { colors, typography } = useTheme().theme;
  const { locale } = useAppTranslation();
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={`${shortWeekdayLocalized(dateIso, locale)}, ${formatShortDateLocalized(dateIso, locale)}`}
      accessibilityState={{ selected: isSelected }}
      aria-pressed={isSelected}
      testID={`month-day-${dateIso}`}
      onPress={onPress}
      style={[styles.cell, noBrowserRing]}
    >
      {({ pressed }) => (
        <View
          style={[
            styles.circle,
            pressed && { backgroundColor: colors.primarySoft },
            isSelected && { backgroundColor: colors.primary },
            focused && ringBorder(colors),
          ]}
        >
          <Text
            style={[
              typography.bodyLg,
              typography.tabular,
              { color: isSelected ? colors.onPrimary : colors.onSurface },
            ]}
          >
            {Number(dateIso.slice(-2))}
          </Text>
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, justifyContent: 'flex-end', alignItems: 'center' },
  card: { width: '100%', maxWidth: 380, flexShrink: 1, zIndex: 1 },
  glass: { flexShrink: 1 },
  row: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, textAlign: 'center' },
  weekday: { flex: 1, textAlign: 'center', paddingVertical: 6 },
  // Only on a phone that lies on its side is there too little room.
  scroll: { flexGrow: 0, flexShrink: 1 },
  // Room for six weeks in every month: else the arrows above would slip away from under the finger.
  grid: { flexDirection: 'row', flexWrap: 'wrap', minHeight: 6 * CELL_HEIGHT, alignContent: 'flex-start' },
  cell: { width: `${100 / 7}%`, height: CELL_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  circle: { width: 38, height: 38, borderRadius: 19, alignItems: 'center', justifyContent: 'center' },
});
