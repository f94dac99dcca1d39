import { StyleSheet, View } from 'react-native';
import type { KalvioIconProps } from '@/design/icons/KalvioIcon';
import type { Palette } from '@/design/palettes';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from '../controls/DecorativeIcon';

const ICON_SIZE = 18;

export type SettingsTone = 'neutral' | 'primary' | 'success' | 'warning' | 'error';

export interface SettingsIconTileProps {
  icon: string;
  tone?: SettingsTone;
  appearance?: KalvioIconProps['appearance'];
}

function tileColors(tone: SettingsTone, colors: Palette): { fill: string; icon: string } {
  switch (tone) {
    case 'primary':
      return { fill: colors.primarySoft, icon: colors.primary };
    case 'success':
      return { fill: colors.successContainer, icon: colors.onSuccessContainer };
    case 'warning':
      return { fill: colors.warningContainer, icon: colors.onWarningContainer };
    case 'error':
      return { fill: colors.errorContainer, icon: colors.onErrorContainer };
    default:
      return { fill: colors.glass.cardSubtleFill, icon: colors.primary };
  }
}

export function SettingsIconTile({ icon, tone = 'neutral', appearance }: SettingsIconTileProps) {
  const { colors } = useTheme().theme;
  const look = tileColors(tone, colors);
  return (
    <View style={[styles.tile, { backgroundColor: look.fill, borderColor: colors.glass.rimBorder }]}>
      <DecorativeIcon name={icon} size={ICON_SIZE} color={look.icon} appearance={appearance} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: {
    width: 34,
    height: 34,
    borderRadius: 11,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
  },
});
