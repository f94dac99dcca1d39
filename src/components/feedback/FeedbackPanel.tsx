/*
 * Lays out the feedback dialog: a dimmed backdrop, a centred panel on it and scrolling content
 * inside. The header and the messenger card are always there, and form.sent decides whether the
 * fields or the thanks stand below them. The panel holds no state of the form and does not hide
 * itself; the close button, the area around the panel and the final button all call the same
 * onClose.
 */
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { Button } from '../controls/Button';
import { useKeyboardHeight } from '../forms/useKeyboardHeight';
import { CloseArea } from '../layout/CloseArea';
import { TouchReach } from '../layout/TouchReach';
import { FeedbackFields } from './FeedbackFields';
import { ChatSparkIcon, CheckCircleIcon, CloseIcon } from './feedbackIcons';
import { MessengerCard } from './MessengerCard';
import type { FeedbackForm } from './useFeedbackForm';

/**
 * Used for the backdrop's padding and again in its paddingBottom, because paddingBottom replaces
 * the general padding on that side instead of adding to it.
 */
const SIDE_SPACE = 16;
/**
 * The opaque surface and the glass on top of it share this radius; with different ones the corners
 * of the surface would show.
 */
const PANEL_RADIUS = 26;
/**
 * The button is 36 by 36, so 4 on each side make it 44 by 44 to touch.
 */
const CLOSE_REACH = { top: 4, right: 4, bottom: 4, left: 4 };

interface FeedbackPanelProps {
  form: FeedbackForm;
  email: string | null;
  /**
   * Nothing in the panel clears form.sent. Whoever closes it has to call the form's resetSoon, or
   * the thanks would still stand there at the next opening.
   */
  onClose: () => void;
  onToast: (message: string) => void;
}

export function FeedbackPanel({ form, email, onClose, onToast }: FeedbackPanelProps) {
  const { colors, isDark } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  // The keyboard's height is added to the bottom padding, which moves the centred panel up. With a
  // height of 300 the padding is 16 + 300 = 316.
  const keyboardHeight = useKeyboardHeight();
  // Taps persist as "handled" so that a button reacts to the first tap while the keyboard is open,
  // instead of that tap only closing the keyboard.
  return (
    <View style={[styles.backdrop, { paddingBottom: SIDE_SPACE + keyboardHeight }]}>
      {/* The glass lets a little through, which must not be letters of the screen behind it. */}
      <View style={[styles.panel, { backgroundColor: colors.surface }]}>
        <GlassSurface
          depth="panel"
          borderRadius={PANEL_RADIUS}
          testID="feedback-modal"
          style={{
            flexShrink: 1,
            backgroundColor: isDark ? 'rgba(18, 30, 34, 0.96)' : 'rgba(255, 255, 255, 0.96)',
          }}
        >
          <ScrollView
            style={styles.scroll}
            contentContainerStyle={styles.content}
            keyboardShouldPersistTaps="handled"
          >
            <Header onClose={onClose} />
            <MessengerCard onToast={onToast} />
            {form.sent ? <Sent onDone={onClose} /> : <FeedbackFields form={form} email={email} />}
          </ScrollView>
        </GlassSurface>
      </View>
      <CloseArea label={t('feedback.closeDialogA11y')} onClose={onClose} />
    </View>
  );
}

/**
 * The titles take the width that is left and may wrap, while the tile and the close button keep
 * their size. Aligned to the top, the button stays in its corner however many lines the titles
 * need.
 */
function Header({ onClose }: { onClose: () => void }) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  return (
    <View style={styles.header}>
      <View aria-hidden style={[styles.tile, { backgroundColor: colors.primary }]}>
        <ChatSparkIcon size={22} color={colors.onPrimary} />
      </View>
      <View style={styles.titles}>
        <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
          {t('feedback.title')}
        </Text>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{t('feedback.subtitle')}</Text>
      </View>
      <Pressable
        {...focusHandlers}
        role="button"
        aria-label={t('common.close')}
        testID="feedback-close-btn"
        hitSlop={CLOSE_REACH}
        onPress={onClose}
        style={({ pressed }) => [
          styles.close,
          { backgroundColor: colors.glass.cardSubtleFill },
          pressed && styles.closePressed,
          focused ? ringOutline(colors) : noBrowserRing,
        ]}
      >
        <TouchReach {...CLOSE_REACH} />
        <CloseIcon color={colors.onSurfaceVariant} />
      </Pressable>
    </View>
  );
}

/**
 * The status role lets screen readers announce the change, as this replaces the fields without
 * moving the focus. The icon is hidden from them because the title says the same.
 */
function Sent({ onDone }: { onDone: () => void }) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  return (
    <View role="status" style={styles.sent}>
      <View aria-hidden>
        <CheckCircleIcon size={52} color={colors.success} />
      </View>
      <Text style={[typography.titleLg, styles.centred, { color: colors.onSurface }]}>
        {t('feedback.sentTitle')}
      </Text>
      <Text style={[typography.bodyMd, styles.centred, { color: colors.onSurfaceVariant }]}>
        {t('feedback.sentBody')}
      </Text>
      <Button fullWidth label={t('common.done')} testID="feedback-done-btn" onPress={onDone} />
    </View>
  );
}

/**
 * CloseArea comes later in the tree, so the panel needs its zIndex to stay in front of it. The
 * scroll area does not grow, which keeps a short panel short, but it shrinks, so that content
 * beyond the 90% limit scrolls.
 */
const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: SIDE_SPACE,
    backgroundColor: 'rgba(10, 22, 26, 0.56)',
  },
  panel: { width: '100%', maxWidth: 460, maxHeight: '90%', zIndex: 1, borderRadius: PANEL_RADIUS },
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { padding: 20, gap: 16 },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  tile: {
    width: 44,
    height: 44,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
  },
  titles: { flex: 1, minWidth: 0, gap: 2 },
  close: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
  },
  closePressed: { opacity: 0.7 },
  sent: { alignItems: 'center', gap: 12 },
  centred: { textAlign: 'center' },
});
