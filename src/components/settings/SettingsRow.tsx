import type { ReactNode } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import type { KalvioIconProps } from '@/design/icons/KalvioIcon';
import type { Palette } from '@/design/palettes';
import { useTheme } from '@/design/theme';
import { Badge, type BadgeTone } from '../controls/Badge';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { PressArea } from '../controls/PressArea';
import { rowDivider, rowLine, SettingsRowTexts } from './rowParts';
import { SettingsIconTile, type SettingsTone } from './SettingsIconTile';

export type SettingsValueTone = 'muted' | 'primary' | 'success' | 'warning' | 'error';

interface SettingsRowProps {
  icon?: string;
  iconTone?: SettingsTone;
  iconAppearance?: KalvioIconProps['appearance'];
  title: string;
  subtitle?: string;
  /** A short value at the end of the row. */
  rightValue?: string;
  rightValueTone?: SettingsValueTone;
  badgeLabel?: string;
  badgeTone?: BadgeTone;
  rightSlot?: ReactNode;
  /** Only a row that can be pressed has a chevron. */
  showChevron?: boolean;
  onPress?: () => void;
  isLast?: boolean;
  testID?: string;
}

function valueStyle(tone: SettingsValueTone, colors: Palette): TextStyle {
  return tone === 'muted' ? { color: colors.onSurfaceVariant } : { color: colors[tone], fontWeight: '600' };
}

/** A row that opens something or shows a value. */
export function SettingsRow({
  icon,
  iconTone,
  iconAppearance,
  title,
  subtitle,
  rightValue,
  rightValueTone = 'muted',
  badgeLabel,
  badgeTone,
  rightSlot,
  showChevron = true,
  onPress,
  isLast = false,
  testID,
}: SettingsRowProps) {
  const { theme } = useTheme();
  const { colors, typography } = theme;
  const hasChevron = Boolean(onPress) && showChevron;

  const content = (
    <>
      {icon && <SettingsIconTile icon={icon} tone={iconTone} appearance={iconAppearance} />}
      <SettingsRowTexts title={title} subtitle={subtitle}>
        {badgeLabel ? (
          <View style={styles.value}>
            <Badge label={badgeLabel} tone={badgeTone} />
          </View>
        ) : null}
        {rightValue ? (
          <Text style={[typography.bodySm, styles.value, valueStyle(rightValueTone, colors)]}>
            {rightValue}
          </Text>
        ) : null}
        {rightSlot}
      </SettingsRowTexts>
      {hasChevron && (
        <DecorativeIcon
          name="sys-chevron-right"
          size={18}
          color={colors.onSurfaceVariant}
          appearance="glyph"
        />
      )}
    </>
  );

  const divider = rowDivider(theme, isLast);
  if (!onPress) {
    return (
      <View testID={testID} style={[rowLine, divider]}>
        {content}
      </View>
    );
  }
  return (
    <PressArea testID={testID} onPress={onPress} ringInside style={[rowLine, divider]}>
      {content}
    </PressArea>
  );
}

const styles = StyleSheet.create({
  value: { flexShrink: 1 },
});
