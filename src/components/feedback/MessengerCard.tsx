/*
 * Shows a card that opens the support chat through the platform's linking. The handle and the
 * address both come from the build settings, so the card needs no data from the form. If the chat
 * cannot be opened, the caller gets a translated text to show as a toast.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { buildSettings } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { linking } from '@/platform/linking';
import { restOfRow } from '../layout/restOfRow';
import { useLargeText } from '../layout/useLargeText';
import { TelegramPaperPlaneIcon } from './feedbackIcons';

/**
 * The same colour as rgb 34, 158, 217, which tints the card's background in both themes; a change
 * here belongs there too.
 */
const MESSENGER_BLUE = '#229ED9';
/** White letters cannot be read on the lighter one. */
const DARKER_BLUE = '#1877A6';

/** The quick way to the developer: a chat in the messenger. */
export function MessengerCard({ onToast }: { onToast: (message: string) => void }) {
  const { colors, isDark, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  // With large text the wholeLine style widens the basis of the texts to 70% of the card, which
  // leaves no room for the pill beside them.
  const largeText = useLargeText();
  const handle = buildSettings.supportHandle;

  // The toast names the handle, so that the chat can still be found by hand when opening it fails.
  const handleOpenTelegram = () => {
    linking.open(buildSettings.supportUrl).catch(() => onToast(t('feedback.telegramToast', { handle })));
  };

  return (
    <Pressable
      {...focusHandlers}
      role="button"
      testID="feedback-telegram-btn"
      onPress={handleOpenTelegram}
      style={({ pressed }) => [
        styles.card,
        isDark ? styles.dark : styles.light,
        pressed && styles.pressed,
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <View aria-hidden style={styles.sign}>
        <TelegramPaperPlaneIcon />
      </View>
      <View style={[styles.texts, largeText && styles.wholeLine]}>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>
          {t('feedback.telegramTitle', { handle })}
        </Text>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('feedback.telegramSubtitle')}
        </Text>
      </View>
      <View style={styles.pill}>
        <Text style={[typography.labelMd, styles.pillText]}>{t('feedback.open')}</Text>
      </View>
    </Pressable>
  );
}

/**
 * The automatic left margin keeps the pill at the right edge, also when it has wrapped onto a line
 * of its own. wholeLine must come after texts in the style list for its flexBasis to win.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: 18,
    borderWidth: 1,
  },
  dark: { backgroundColor: 'rgba(34, 158, 217, 0.18)', borderColor: 'rgba(84, 194, 247, 0.34)' },
  light: { backgroundColor: 'rgba(34, 158, 217, 0.11)', borderColor: 'rgba(34, 158, 217, 0.28)' },
  pressed: { opacity: 0.85 },
  sign: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    backgroundColor: MESSENGER_BLUE,
  },
  texts: { ...restOfRow(140), gap: 2 },
  // What follows goes below.
  wholeLine: { flexBasis: '70%' },
  pill: {
    flexShrink: 0,
    marginLeft: 'auto',
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 14,
    backgroundColor: DARKER_BLUE,
  },
  pillText: { color: '#FFFFFF', fontWeight: '700' },
});
