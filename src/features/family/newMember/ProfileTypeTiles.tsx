import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { FieldCaption } from '@/components/forms/FieldCaption';
import { useIsTight } from '@/components/photos/useIsTight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { PROFILE_TYPE_OPTIONS, type ProfileType } from './newMemberForm';

interface ProfileTypeTilesProps {
  selected: ProfileType;
  onSelect: (type: ProfileType) => void;
}

export function ProfileTypeTiles({ selected, onSelect }: ProfileTypeTilesProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  return (
    <View style={{ gap: spacing.sm }}>
      <FieldCaption>{t('newMember.profileTypeLabel')}</FieldCaption>
      <View role="radiogroup" aria-label={t('newMember.profileTypeLabel')} style={styles.tiles}>
        {PROFILE_TYPE_OPTIONS.map(({ key, label, icon }) => (
          <Tile
            key={key}
            label={t(label)}
            icon={icon}
            selected={key === selected}
            onPress={() => onSelect(key)}
            testID={`new-member-type-${key}`}
          />
        ))}
      </View>
    </View>
  );
}

interface TileProps {
  label: string;
  icon: string;
  selected: boolean;
  onPress: () => void;
  testID: string;
}

function Tile({ label, icon, selected, onPress, testID }: TileProps) {
  const { theme } = useTheme();
  const { colors, radius, spacing, typography } = theme;
  const isTight = useIsTight();
  return (
    <View style={[styles.place, { width: isTight ? '100%' : '50%' }]}>
      <PressArea
        role="radio"
        accessibilityState={{ selected }}
        aria-checked={selected}
        onPress={onPress}
        testID={testID}
        style={[
          styles.tile,
          {
            gap: spacing.sm,
            minHeight: theme.componentSizes.buttonLg,
            padding: spacing.sm,
            borderRadius: radius.md,
            backgroundColor: selected ? colors.secondaryContainer : colors.glass.cardFill,
            borderColor: selected ? colors.primary : colors.glass.rimBorder,
          },
        ]}
      >
        <DecorativeIcon name={icon} size={theme.iconSizes.md} active={selected} />
        <Text
          style={[
            typography.labelLg,
            styles.label,
            { color: selected ? colors.onSecondaryContainer : colors.onSurface },
          ]}
        >
          {label}
        </Text>
      </PressArea>
    </View>
  );
}

const GAP = 8;

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', margin: -GAP / 2 },
  place: { padding: GAP / 2 },
  tile: { flexGrow: 1, flexDirection: 'row', alignItems: 'center', borderWidth: 1.5 },
  label: { flexShrink: 1 },
});
