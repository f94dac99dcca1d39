import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { KalvioIconProps } from '@/design/icons/KalvioIcon';
import { useTheme } from '@/design/theme';
import { Badge, type BadgeTone } from '../controls/Badge';
import { SettingsRowTexts } from './rowParts';
import { SettingsIconTile, type SettingsTone } from './SettingsIconTile';
import { UnfoldChevron, UnfoldingRow, ValuePill } from './UnfoldingRow';

interface SettingsCollapsibleRowProps {
  icon: string;
  iconTone?: SettingsTone;
  iconAppearance?: KalvioIconProps['appearance'];
  title: string;
  subtitle?: string;
  valueLabel?: string;
  badgeLabel?: string;
  badgeTone?: BadgeTone;
  badgeTestID?: string;
  expanded: boolean;
  onToggle: () => void;
  disabled?: boolean;
  /** Stands beside the pressable part, such as a small button. */
  rightExtra?: ReactNode;
  /** The panel's content. */
  children?: ReactNode;
  isLast?: boolean;
  testID?: string;
}

/** A row that unfolds a panel of further controls. */
export function SettingsCollapsibleRow({
  icon,
  iconTone,
  iconAppearance,
  title,
  subtitle,
  valueLabel,
  badgeLabel,
  badgeTone,
  badgeTestID,
  expanded,
  onToggle,
  disabled = false,
  rightExtra,
  children,
  isLast = false,
  testID,
}: SettingsCollapsibleRowProps) {
  const { colors } = useTheme().theme;
  const open = expanded && !disabled;
  return (
    <UnfoldingRow
      expanded={expanded}
      disabled={disabled}
      onToggle={onToggle}
      isLast={isLast}
      testID={testID}
      beside={rightExtra}
      header={
        <>
          <SettingsIconTile icon={icon} tone={iconTone} appearance={iconAppearance} />
          <SettingsRowTexts title={title} subtitle={subtitle}>
            {badgeLabel ? (
              <View testID={badgeTestID} style={styles.badge}>
                <Badge label={badgeLabel} tone={badgeTone} />
              </View>
            ) : null}
            {valueLabel ? (
              <ValuePill label={valueLabel} expanded={open} chevronSize={13} style={styles.pill} />
            ) : null}
          </SettingsRowTexts>
          {!valueLabel && <UnfoldChevron expanded={open} size={16} />}
        </>
      }
    >
      <View
        style={[
          styles.panel,
          { backgroundColor: colors.glass.cardSubtleFill, borderColor: colors.glass.rimBorder },
        ]}
      >
        {children}
      </View>
    </UnfoldingRow>
  );
}

const styles = StyleSheet.create({
  badge: { flexShrink: 1 },
  pill: { paddingHorizontal: 10, paddingVertical: 5 },
  panel: {
    marginHorizontal: 12,
    marginBottom: 12,
    padding: 12,
    gap: 10,
    borderRadius: 14,
    borderWidth: 1,
  },
});
