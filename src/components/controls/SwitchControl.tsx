import { Switch } from 'react-native';
import { useTheme } from '@/design/theme';

export interface SwitchControlProps {
  value: boolean;
  onValueChange: (value: boolean) => void;
  accessibilityLabel: string;
  disabled?: boolean;
  testID?: string;
}

/** The platform's switch in the colours of the theme. */
export function SwitchControl({ accessibilityLabel, ...rest }: SwitchControlProps) {
  const { colors } = useTheme().theme;
  return (
    <Switch
      {...rest}
      aria-label={accessibilityLabel}
      trackColor={{ false: colors.outlineVariant, true: colors.primaryContainer }}
      thumbColor={rest.value ? colors.primary : colors.surfaceLowest}
    />
  );
}
