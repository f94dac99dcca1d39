import { localDateTimeToEpochMs } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { DatePickerField } from '@/design';
import type { FieldsProps } from './PersonFields';

export function BirthDateField({ label, form, onChange }: FieldsProps & { label: string }) {
  const { t } = useAppTranslation('family');
  const endOfToday = new Date(localDateTimeToEpochMs(useTodayIso(), '23:59'));
  return (
    <DatePickerField
      label={label}
      placeholder={t('common.selectDate')}
      value={form.birthDateIso}
      onChange={(birthDateIso) => onChange({ birthDateIso })}
      optional
      maximumDate={endOfToday}
      testID="new-member-birth-date"
    />
  );
}
