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
export function SwitchControl(props: SwitchControlProps) {
  const { colors } = useTheme().theme;
  return (
    <Switch
      // With its label as it stands: the phone's switch knows no `aria-label`.
      {...props}
      trackColor={{ false: colors.outlineVariant, true: colors.primaryContainer }}
      thumbColor={props.value ? colors.primary : colors.surfaceLowest}
    />
  );
}
