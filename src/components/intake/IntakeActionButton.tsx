import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { KalvioIconProps } from '@/design/icons/KalvioIcon';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { FittedText } from '../controls/FittedText';
import { TouchReach } from '../layout/TouchReach';
import { once } from '../presses/pressOnce';
import { type IntakeActionKind, type IntakeActionSurface, intakeActionColors } from './intakeActionLook';

const REACH = { top: 5, bottom: 5, left: 2, right: 2 };
const SMALLEST_LABEL = 0.85;
const DISABLED_OPACITY = 0.45;
const FLAT_PRESSED_OPACITY = 0.76;

interface KindLook {
  raised: boolean;
  icon?: Pick<KalvioIconProps, 'name' | 'size' | 'appearance'>;
}

const kindLooks: Record<IntakeActionKind, KindLook> = {
  take: { raised: true, icon: { name: 'status-taken', size: 15, appearance: '3d' } },
  snooze: { raised: true, icon: { name: 'status-snoozed', size: 15, appearance: '3d' } },
  remind: { raised: true, icon: { name: 'nav-notifications', size: 15, appearance: '3d' } },
  details: { raised: true, icon: { name: 'description', size: 17, appearance: '3d' } },
  undo: { raised: false, icon: { name: 'sys-cancel', size: 14 } },
  skip: { raised: false },
};

export interface IntakeActionButtonProps {
  kind: IntakeActionKind;
  /** The medicine, read out after the button's own name: a screen reader meets the button without its card. */
  about: string;
  surface?: IntakeActionSurface;
  /** Stands for the kind's own text. Without one, "details" shows its icon alone. */
  label?: string;
  onPress?: () => void;
  disabled?: boolean;
  flex?: number;
  fullWidth?: boolean;
  testID?: string;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** The compact button of one action on an intake. */
export function IntakeActionButton({
  kind,
  about,
  surface = 'card',
  label,
  onPress,
  disabled = false,
  flex,
  fullWidth = false,
  testID,
  accessibilityLabel,
  style,
}: IntakeActionButtonProps) {
  const { theme } = useTheme();
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  const { raised, icon } = kindLooks[kind];
  const look = intakeActionColors(kind, surface, theme.colors);
  const text = label ?? t(`intakeActions.${kind}`);
  const iconOnly = kind === 'details' && !label;

  const pressLook = (pressed: boolean): ViewStyle => {
    if (disabled) return { opacity: DISABLED_OPACITY };
    if (!raised) return pressed ? { opacity: FLAT_PRESSED_OPACITY } : {};
    if (!pressed) return { borderBottomWidth: 2 };
    return theme.reduceMotion ? {} : { transform: [{ translateY: 1 }, { scale: 0.985 }] };
  };

  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={`${accessibilityLabel ?? text}, ${about}`}
      disabled={disabled}
      hitSlop={REACH}
      onPress={once(() => onPress?.())}
      testID={testID}
      style={({ pressed }) => [
        styles.button,
        iconOnly ? styles.iconOnly : kind === 'skip' ? styles.narrow : styles.wide,
        {
          borderRadius: theme.radius.full,
          backgroundColor: look.fill,
          borderColor: look.side,
          borderTopColor: look.top,
          borderBottomColor: look.bottom,
        },
        raised && surface === 'hero' && !disabled && theme.elevation.sm,
        fullWidth && styles.fullWidth,
        flex !== undefined && { flex },
        pressLook(pressed),
        focused ? [ringOutline(theme.colors), surface === 'hero' && styles.heroRing] : noBrowserRing,
        style,
      ]}
    >
      <TouchReach {...REACH} />
      {icon && <DecorativeIcon {...icon} color={look.text} />}
      {!iconOnly && (
        <FittedText
          minimumScale={SMALLEST_LABEL}
          style={[
            theme.typography.labelMd,
            styles.label,
            kind === 'skip' && styles.quietLabel,
            { color: look.text },
          ]}
        >
          {text}
        </FittedText>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    minHeight: 34,
    maxWidth: '100%',
    borderWidth: 1,
  },
  wide: { paddingHorizontal: 10, paddingVertical: 5 },
  narrow: { paddingHorizontal: 8, paddingVertical: 5 },
  iconOnly: { width: 36, height: 34 },
  fullWidth: { width: '100%' },
  label: { flexShrink: 1, fontSize: 12, lineHeight: 15, letterSpacing: 0.1, fontWeight: '700' },
  // The palette's ring would not stand out there.
  heroRing: { outlineColor: '#FFFFFF' },
  quietLabel: { fontSize: 11.5, fontWeight: '600' },
});
