import { Pressable, StyleSheet, Text, View, type ViewProps } from 'react-native';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { once } from '../presses/pressOnce';
import { useLargeText } from './useLargeText';

const SIDE_SPACE = 16;
/** Clear of the navigation bar and what floats above it. */
const SPACE_BELOW = 148;

interface ToastSnackbarProps {
  message?: string | null;
  /** The action is shown only together with what it does. */
  actionLabel?: string;
  onAction?: () => void;
}

/** Shows its message until the caller takes it away. */
export function ToastSnackbar({ message, actionLabel, onAction }: ToastSnackbarProps) {
  const { colors, radius, spacing, typography, zIndex } = useTheme().theme;
  const largeText = useLargeText();
  const layer: ViewProps = {
    role: 'status',
    'aria-live': 'polite',
    style: [styles.layer, { zIndex: zIndex.toast }],
  };
  // Always there: a browser reads out only what comes into it later.
  if (!message) return <View {...layer} />;
  return (
    <View {...layer}>
      <View
        style={[
          styles.bar,
          largeText && styles.wrapping,
          {
            gap: spacing.sm,
            paddingHorizontal: spacing.lg,
            paddingVertical: spacing.md,
            borderRadius: radius.md,
            backgroundColor: colors.inverseSurface,
          },
        ]}
      >
        {/* The bar cannot tell a success from a refusal: a tick beside "not allowed" would say the opposite. */}
        <DecorativeIcon name="nav-notifications" size={20} color={colors.inversePrimary} appearance="glyph" />
        <Text
          style={[
            typography.bodyMd,
            styles.message,
            largeText && styles.wholeLine,
            { color: colors.inverseOnSurface },
          ]}
        >
          {message}
        </Text>
        {actionLabel && onAction ? <Action label={actionLabel} onPress={onAction} /> : null}
      </View>
    </View>
  );
}

function Action({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors, opacity, radius, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      // It appears while the finger may still be busy below it.
      onPress={once(() => onPress())}
      style={({ pressed }) => [
        styles.action,
        { borderRadius: radius.xs },
        pressed && { opacity: opacity.pressed },
        // On the inverse bar the ring takes the colour of its texts.
        focused ? [ringOutline(colors), { outlineColor: colors.inversePrimary }] : noBrowserRing,
      ]}
    >
      <Text style={[typography.labelLg, { color: colors.inversePrimary }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    left: SIDE_SPACE,
    right: SIDE_SPACE,
    bottom: SPACE_BELOW,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  // On a wide window the message and its action would stand far apart.
  bar: { flexDirection: 'row', alignItems: 'center', width: '100%', maxWidth: 560 },
  message: { flex: 1, minWidth: 0 },
  wrapping: { flexWrap: 'wrap' },
  // What follows goes below.
  wholeLine: { flexBasis: '80%' },
  action: { minHeight: 44, paddingHorizontal: 10, justifyContent: 'center', marginLeft: 'auto' },
});
