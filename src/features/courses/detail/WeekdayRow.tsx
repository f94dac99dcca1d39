import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { WeekdayButtons } from '../fields/WeekdayButtons';
import { EVERY_DAY } from '../wizard/scheduleModes';
import { withToggledWeekday } from './quickEdit';

const LINK_REACH = { top: 12, right: 12, bottom: 12, left: 12 };

interface WeekdayRowProps {
  weekdays: readonly number[];
  onChange: (weekdays: number[]) => void;
}

export function WeekdayRow({ weekdays, onChange }: WeekdayRowProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.xs }}>
      <View style={[styles.caption, { gap: spacing.sm }]}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('courseDetail.edit.weekdaysLabel')}
        </Text>
        {weekdays.length < EVERY_DAY.length && (
          <EveryDayLink label={t('courseDetail.edit.everyDay')} onPress={() => onChange(EVERY_DAY)} />
        )}
      </View>
      <WeekdayButtons chosen={weekdays} onToggle={(day) => onChange(withToggledWeekday(weekdays, day))} />
    </View>
  );
}

function EveryDayLink({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors, radius, typography } = useTheme().theme;
  return (
    <PressArea reach={LINK_REACH} onPress={onPress} style={{ borderRadius: radius.xs }}>
      <Text style={[typography.labelLg, { color: colors.primary }]}>{label}</Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  caption: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 24 },
});
