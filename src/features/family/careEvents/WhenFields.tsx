import { StyleSheet, View } from 'react-native';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, DatePickerField, TimePickerField, useTheme } from '@/design';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import { ChipGroup } from './ChipGroup';
import { CARE_EVENT_REPEAT_PRESETS, CARE_EVENT_TIME_PRESETS } from './careEventChoices';
import { withCustomRepeat, withPresetRepeat } from './careEventForm';
import type { CareEventFieldsProps } from './WhatFields';

type WhenFieldsProps = Omit<CareEventFieldsProps, 'people'>;

/** When it is due, and how often it comes back. */
export function WhenFields({ form, onChange }: WhenFieldsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <>
      <View style={{ gap: spacing.sm }}>
        <FieldPair>
          <DatePickerField
            label={t('careEventForm.date')}
            value={form.dateIso}
            onChange={(dateIso) => onChange({ ...form, dateIso })}
            testID="care-event-date"
          />
          <TimePickerField
            label={t('careEventForm.time')}
            value={form.timeIso}
            onChange={(timeIso) => onChange({ ...form, timeIso })}
            testID="care-event-time"
          />
        </FieldPair>
        <View role="group" aria-label={t('careEventForm.time')} style={[styles.times, { gap: spacing.sm }]}>
          {CARE_EVENT_TIME_PRESETS.map((timeIso) => (
            <Chip
              key={timeIso}
              label={timeIso}
              selected={form.timeIso === timeIso}
              onPress={() => onChange({ ...form, timeIso })}
            />
          ))}
        </View>
      </View>
      <ChipGroup caption={t('careEventForm.repeatLabel')}>
        {CARE_EVENT_REPEAT_PRESETS.map(({ label, days }) => (
          <Chip
            key={label}
            label={t(label)}
            selected={!form.isCustomRepeat && form.presetDays === days}
            onPress={() => onChange(withPresetRepeat(form, days))}
          />
        ))}
        <Chip
          label={t('careEventForm.customInterval')}
          selected={form.isCustomRepeat}
          onPress={() => onChange(withCustomRepeat(form))}
        />
      </ChipGroup>
      {form.isCustomRepeat && (
        <FigureField
          label={t('careEventForm.customRepeatLabel')}
          placeholder={t('careEventForm.customRepeatPlaceholder')}
          value={form.customDays}
          rule={FIGURE_RULES.days}
          onChangeText={(customDays) => onChange({ ...form, customDays })}
          testID="care-event-custom-days"
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  times: { flexDirection: 'row', flexWrap: 'wrap' },
});
