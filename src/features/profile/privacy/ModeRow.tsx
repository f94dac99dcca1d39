import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { rowDivider, rowLine } from '@/components/settings/rowParts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, SettingsIconTile, useTheme } from '@/design';
import type { IntakeVisibility } from '@/domain/records/enumerations';

const ICONS: Record<IntakeVisibility, string> = {
  FAMILY_VIEW: 'sys-eye',
  FAMILY_SUPERVISED: 'sys-heart-pulse',
  PRIVATE: 'sys-security',
};
const MARK_SIZE = 22;

interface ModeRowProps {
  mode: IntakeVisibility;
  selected: boolean;
  onSelect: () => void;
  isLast: boolean;
}

/** One way to share all one's intakes. */
export function ModeRow({ mode, selected, onSelect, isLast }: ModeRowProps) {
  const { theme } = useTheme();
  const { colors, spacing, typography } = theme;
  const { t } = useAppTranslation('profile');
  return (
    <PressArea
      role="radio"
      accessibilityState={{ selected }}
      aria-checked={selected}
      onPress={onSelect}
      testID={`privacy-${mode}`}
      ringInside
      style={[rowLine, rowDivider(theme, isLast), selected && { backgroundColor: colors.primarySoft }]}
    >
      <SettingsIconTile icon={ICONS[mode]} tone={selected ? 'primary' : 'neutral'} />
      <View style={styles.texts}>
        <View style={[styles.title, { columnGap: spacing.sm, rowGap: spacing.xxs }]}>
          <Text style={[typography.titleSm, { color: selected ? colors.primary : colors.onSurface }]}>
            {t(`privacy.modes.${mode}.title`)}
          </Text>
          {mode === 'FAMILY_VIEW' && <Badge label={t('privacy.defaultBadge')} />}
        </View>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {t(`privacy.modes.${mode}.description`)}
        </Text>
      </View>
      {selected ? (
        <DecorativeIcon name="sys-confirm" size={MARK_SIZE} color={colors.primary} />
      ) : (
        <View style={[styles.ring, { borderColor: colors.outline }]} />
      )}
    </PressArea>
  );
}

const styles = StyleSheet.create({
  texts: { flex: 1, minWidth: 0, gap: 2 },
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  ring: { width: MARK_SIZE, height: MARK_SIZE, borderRadius: MARK_SIZE / 2, borderWidth: 2, flexShrink: 0 },
});
