/*
 * Shows a diary narrowed by a period and, if chosen, by one member. Both choices are kept here as
 * state and feed `useDiary`, whose single result goes to the member chips, the summary card and
 * the day list, so that they describe the same selection. In a wide window the filters and the
 * summary stand in a column beside the days; in a narrower one they stack above them.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, ScreenHeader, SegmentedTabs, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { openScreen } from '@/shell/navigation/openScreen';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { DiaryDays } from './history/DiaryDays';
import { PERIODS, type PeriodKey } from './history/diary';
import { MemberChips } from './history/MemberChips';
import { SummaryCard } from './history/SummaryCard';
import { useDiary } from './history/useDiary';

/**
 * Compared inclusively with the window's width: at 900 there are two columns, at 899 one.
 */
const WIDE = 900;
const WIDEST_CONTENT = 1200;
/** Keeps the last card's button clear of the feedback button, which has room beside a wide page. */
const SPACE_BELOW = { wide: 64, narrow: 144 };

/** The family's diary: what was taken when, what was skipped and why. */
export function HistoryScreen() {
  const { componentSizes, spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  // The hook follows the window, so turning the device or resizing switches the layout while the
  // chosen period and member stay as they are.
  const isWide = useWindowDimensions().width >= WIDE;
  const params = useRouteParams<'memberId'>();
  const [period, setPeriod] = useState<PeriodKey>('WEEK');
  // The route only seeds this state; a later change of the parameter does not move the selection.
  // With `||` an empty parameter becomes null too, the value for no chosen member.
  const [memberId, setMemberId] = useState<string | null>(params.memberId || null);
  const diary = useDiary(period, memberId);
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader
        title={t('history.title')}
        subtitle={isWide ? t('history.subtitle') : undefined}
        onBack={() => safeGoBack(router, '/(tabs)/profile')}
        rightAction={
          <Button
            size="sm"
            variant="tonal"
            icon="sys-report"
            label={t('history.reportBtn')}
            onPress={() => openScreen('/report/doctor')}
          />
        }
      />
      <ScrollView
        contentContainerStyle={[
          styles.content,
          isWide && styles.columns,
          {
            maxWidth: isWide ? WIDEST_CONTENT : componentSizes.maxContentWidth,
            gap: spacing.lg,
            padding: spacing.lg,
            paddingBottom: isWide ? SPACE_BELOW.wide : SPACE_BELOW.narrow,
          },
        ]}
      >
        <View style={[isWide && styles.filters, { gap: spacing.lg }]}>
          <SegmentedTabs
            items={PERIODS.map(({ key }) => ({ key, label: t(`history.periods.${key}`) }))}
            activeKey={period}
            onSelect={setPeriod}
          />
          <MemberChips
            members={diary.shownMembers}
            selectedId={memberId}
            onSelect={setMemberId}
            isWide={isWide}
          />
          <SummaryCard diary={diary} period={period} memberId={memberId} />
        </View>
        <View style={[isWide && styles.days, { gap: spacing.lg }]}>
          <DiaryDays diary={diary} />
        </View>
      </ScrollView>
    </SafeAreaView>
  );
}

/**
 * `filters` and `days` apply only in the wide layout, where flex divides the width: 900 free
 * points become 300 and 600. In the stacked layout the same flex would act on height instead.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { width: '100%', alignSelf: 'center' },
  columns: { flexDirection: 'row', alignItems: 'flex-start' },
  filters: { flex: 4, minWidth: 0 },
  days: { flex: 8, minWidth: 0 },
});
