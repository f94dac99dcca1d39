import { StyleSheet, View } from 'react-native';
import { KalvioIcon } from '@/design/icons/KalvioIcon';
import { useTheme } from '@/design/theme';

interface MedalProps {
  icon: string;
  unlocked: boolean;
  size: number;
  lockSize: number;
  lockedOpacity: number;
  raised?: boolean;
}

const RIM = 4;

/** The round medal of an achievement: faded and under a lock until it is unlocked. */
export function Medal({ icon, unlocked, size, lockSize, lockedOpacity, raised = false }: MedalProps) {
  const { colors, elevation } = useTheme().theme;
  return (
    <View
      aria-hidden
      style={[
        styles.medal,
        { width: size, height: size, borderRadius: size / 2 },
        unlocked ? raised && elevation.md : { backgroundColor: colors.glass.cardSubtleFill },
      ]}
    >
      <View style={{ opacity: unlocked ? 1 : lockedOpacity }}>
        <KalvioIcon name={icon} size={size - RIM} appearance="3d" />
      </View>
      {!unlocked && (
        <View style={styles.lock}>
          <KalvioIcon name="lock" size={lockSize} appearance="3d" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  medal: { alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  lock: { position: 'absolute', right: -2, bottom: -2 },
});
