import { StyleSheet, View } from 'react-native';
import { getMedicationFormColors } from '@/design/palettes';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { medicationFormToIcon } from './medicationFormToIcon';

const ICON_SHARE = 0.74;
const LARGE_TILE = 44;

interface MedicationFormTileProps {
  form: string;
  size?: number;
  iconSize?: number;
}

/** The picture of a medication form in the colours of its kind. */
export function MedicationFormTile({ form, size = 40, iconSize }: MedicationFormTileProps) {
  const { colors, elevation, isDark } = useTheme().theme;
  const look = getMedicationFormColors(colors, form);
  return (
    <View
      style={[
        styles.tile,
        elevation.sm,
        {
          width: size,
          height: size,
          borderRadius: size >= LARGE_TILE ? 15 : 13,
          backgroundColor: isDark ? look.bg : colors.glass.hero3dFill,
          borderColor: isDark ? colors.glass.rimBorder : look.fill,
          borderTopColor: colors.glass.rimLight,
          borderLeftColor: colors.glass.rimLight,
        },
      ]}
    >
      <DecorativeIcon
        name={medicationFormToIcon(form)}
        size={iconSize ?? Math.round(ICON_SHARE * size)}
        active
        appearance="3d"
        color={look.stroke}
        duotoneColor={look.fill}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { borderWidth: 1, alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
});
