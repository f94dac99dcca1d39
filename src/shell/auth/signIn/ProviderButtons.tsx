/*
 * Draws a row of sign-in buttons, one for each id in PROVIDER_IDS and in that order. It keeps no
 * sign-in state of its own: the caller says which provider is in flight and which ones are
 * configured, and gets back the id of the pressed button. From these two facts the row derives
 * separate flags for a button, so that the one at work can change its label while its neighbour is
 * merely dimmed.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { buttonColors, buttonEdges, buttonShadow } from '@/components/controls/buttonLook';
import { FittedText } from '@/components/controls/FittedText';
import { useAppTranslation } from '@/core/useAppTranslation';
import { VkIdBrandLogo, YandexIdBrandLogo } from '@/design/icons/brandLogos';
import { useTheme } from '@/design/theme';
import { noBrowserRing, useFocusRing } from '@/design/useFocusRing';
import { PROVIDER_IDS, PROVIDER_NAMES, type ProviderId } from './providers';

/**
 * Indexed by ProviderId below, so a provider added to that type needs a logo here before the
 * lookup type-checks.
 */
const LOGOS = { yandex: YandexIdBrandLogo, vk: VkIdBrandLogo };
const LOGO_SIZE = 20;
const SMALLEST_LABEL = 0.8;
const BUSY_OPACITY = 0.55;

interface ProviderButtonsProps {
  providerInFlight: ProviderId | null;
  isConfigured: (id: ProviderId) => boolean;
  handleSocialLogin: (id: ProviderId) => void;
}

export function ProviderButtons({ providerInFlight, isConfigured, handleSocialLogin }: ProviderButtonsProps) {
  const { spacing } = useTheme().theme;
  // One sign-in at a time: while either provider is in flight, both buttons refuse presses.
  const isBusy = providerInFlight !== null;
  return (
    <View style={[styles.row, { gap: spacing.md }]}>
      {PROVIDER_IDS.map((id) => (
        <ProviderButton
          key={id}
          id={id}
          isSigningIn={id === providerInFlight}
          isDimmed={isBusy}
          disabled={isBusy || !isConfigured(id)}
          onPress={() => handleSocialLogin(id)}
        />
      ))}
    </View>
  );
}

interface ProviderButtonProps {
  id: ProviderId;
  isSigningIn: boolean;
  isDimmed: boolean;
  disabled: boolean;
  onPress: () => void;
}

/** Like the other buttons, with the provider's own mark. */
function ProviderButton({ id, isSigningIn, isDimmed, disabled, onPress }: ProviderButtonProps) {
  const { theme } = useTheme();
  const { t } = useAppTranslation('auth');
  const { focused, focusHandlers } = useFocusRing();
  const Logo = LOGOS[id];
  const name = t(PROVIDER_NAMES[id]);
  const look = buttonColors('tonal', theme.colors);
  // Busy is tested first because a busy row is also disabled. The other way round, BUSY_OPACITY
  // would never be reached. A provider that is not configured has the theme's disabled opacity at
  // rest, and 0.55 like its neighbour while a sign-in runs.
  const opacity = (pressed: boolean) => {
    if (isDimmed) return BUSY_OPACITY;
    if (disabled) return theme.opacity.disabled;
    return pressed ? theme.opacity.pressed : 1;
  };
  // The accessible name stays that of the provider while the visible label changes to the
  // signing-in text; aria-busy carries that change instead. The logo is hidden from screen
  // readers, since the name already says it.
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={name}
      aria-busy={isSigningIn}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      testID={`social-login-${id}`}
      style={({ pressed }) => [
        styles.button,
        noBrowserRing,
        {
          minHeight: theme.componentSizes.buttonMd,
          gap: theme.spacing.sm,
          borderRadius: theme.radius.full,
          backgroundColor: look.fill,
          opacity: opacity(pressed),
        },
        buttonEdges(look, { raised: !disabled, focused }, theme.colors, theme.spacing.md),
        theme.elevation[buttonShadow('tonal', disabled)],
      ]}
    >
      <View aria-hidden>
        <Logo size={LOGO_SIZE} />
      </View>
      <FittedText
        minimumScale={SMALLEST_LABEL}
        style={[theme.typography.labelLg, styles.label, { color: look.content }]}
      >
        {isSigningIn ? t('welcome.signingIn') : name}
      </FittedText>
    </Pressable>
  );
}

/**
 * A flex of 1 with no minimum width gives the buttons equal shares of the row, however long their
 * labels are.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  button: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  label: { flexShrink: 1, fontWeight: '600' },
});
