import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { ToggleSwitch } from '../controls/ToggleSwitch';
import { ROW_SIDE_SPACE, rowDivider, rowLine } from './rowParts';
import { SettingsIconTile, type SettingsTone } from './SettingsIconTile';

interface SettingsToggleRowProps {
  icon: string;
  /** Follows the value when absent. */
  iconTone?: SettingsTone;
  label: string;
  subtitle?: string;
  value: boolean;
  onValueChange: (value: boolean) => void;
  disabled?: boolean;
  isLast?: boolean;
  /** Names the switch. */
  testID?: string;
  /** Shown under the line whatever the value is. */
  children?: ReactNode;
}

export function SettingsToggleRow({
  icon,
  iconTone,
  isLast = false,
  children,
  ...toggle
}: SettingsToggleRowProps) {
  const { theme } = useTheme();
  return (
    <View style={rowDivider(theme, isLast)}>
      <View style={[rowLine, styles.line]}>
        <SettingsIconTile icon={icon} tone={iconTone ?? (toggle.value ? 'primary' : 'neutral')} />
        <View style={styles.toggle}>
          <ToggleSwitch {...toggle} />
        </View>
      </View>
      {children ? <View style={styles.below}>{children}</View> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  // The switch brings space of its own above and below.
  line: { paddingVertical: 4 },
  toggle: { flex: 1, minWidth: 0 },
  below: { paddingHorizontal: ROW_SIDE_SPACE, paddingBottom: ROW_SIDE_SPACE, gap: 10 },
});
