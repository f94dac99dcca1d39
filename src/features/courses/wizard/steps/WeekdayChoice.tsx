import { View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { shortWeekdayByIsoIndex } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { WeekdayButtons } from '../../fields/WeekdayButtons';

const SUNDAY = 7;
const EVERY_OTHER = [1, 3, 5];

interface WeekdayChoiceProps {
  /** 1 is Monday. */
  daysOfWeek: readonly number[];
  onToggleWeekday: (day: number) => void;
  onSetDaysOfWeek: (days: number[]) => void;
}

export function WeekdayChoice({ daysOfWeek, onToggleWeekday, onSetDaysOfWeek }: WeekdayChoiceProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const nameOf = (day: number) => shortWeekdayByIsoIndex(day, locale);
  const presets = [
    { value: [SUNDAY], label: t('wizard.schedule.oncePerWeekPreset', { day: nameOf(SUNDAY) }) },
    { value: EVERY_OTHER, label: EVERY_OTHER.map(nameOf).join(' / ') },
    { value: [1, 2, 3, 4, 5], label: t('wizard.schedule.weekdaysPreset') },
    { value: [6, 7], label: t('wizard.schedule.weekendsPreset') },
  ];
  return (
    <View style={{ gap: spacing.md }}>
      <WeekdayButtons chosen={daysOfWeek} onToggle={onToggleWeekday} />
      <ChoiceChips
        options={presets}
        isSelected={(days) => days.join() === daysOfWeek.join()}
        onSelect={onSetDaysOfWeek}
      />
    </View>
  );
}
