import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, ToggleSwitch } from '@/design';

interface QuietHoursSwitchProps {
  value: boolean;
  onValueChange: (on: boolean) => void;
}

/** Whether the course's reminders are heard in quiet hours as well. */
export function QuietHoursSwitch({ value, onValueChange }: QuietHoursSwitchProps) {
  const { t } = useAppTranslation('cabinet');
  return (
    <Card tone="low">
      <ToggleSwitch
        label={t('wizard.stock.quietHoursLabel')}
        subtitle={t('wizard.stock.quietHoursSubtitle')}
        value={value}
        onValueChange={onValueChange}
        testID="wizard-quiet-hours-switch"
      />
    </Card>
  );
}
