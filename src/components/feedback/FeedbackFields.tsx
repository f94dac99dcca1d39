/*
 * Draws the inputs of the feedback dialog, while the form object passed in keeps what they hold. A
 * press on a pill or a typed letter goes to a setter of that form, and the new value comes back
 * with the next render, as do the error text and the sending state. The submit button hands over
 * to the form too, which decides on the outcome. Only focus is tracked by the components
 * themselves, since it changes nothing but outlines and borders.
 */
import { type ReactNode, useState } from 'react';
import {
  Pressable,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  useWindowDimensions,
  View,
} from 'react-native';
import { buildLegalDocumentUrl } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { linking } from '@/platform/linking';
import { Button } from '../controls/Button';
import { FittedText } from '../controls/FittedText';
import { TouchReach } from '../layout/TouchReach';
import {
  FEEDBACK_CATEGORIES,
  type FeedbackCategory,
  type FeedbackForm,
  LONGEST_MESSAGE,
} from './useFeedbackForm';

/**
 * A pill is at least 38 high, so 38 + 3 + 3 gives 44 to touch. Wrapped rows stand 6 apart, so the
 * reaches of two rows just meet; a larger value would make them overlap.
 */
const CATEGORY_REACH = { top: 3, bottom: 3 };
/**
 * Links are at least 32 high, which makes 32 + 6 + 6 = 44.
 */
const LINK_REACH = { top: 6, bottom: 6 };
/**
 * At font scale 1, four pills and three gaps of 6 ask for 4 × 68 + 18 = 290. At scale 1.5 they ask
 * for 4 × 102 + 18 = 426, more than the 420 that a panel of 460 leaves inside its padding, so they
 * wrap.
 */
const LEAST_CATEGORY_WIDTH = 68;

interface FeedbackFieldsProps {
  form: FeedbackForm;
  email: string | null;
}

/**
 * The counter shows the raw length, but canSubmit goes by the trimmed one: three spaces read
 * 3/2000 and leave the button disabled. The form has one error for short texts and failed sending
 * alike, and either marks the message field as wrong.
 */
export function FeedbackFields({ form, email }: FeedbackFieldsProps) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  // A fragment makes these blocks direct children of the panel's scroll content, whose gap spaces
  // them. A View around them would need a gap of its own.
  return (
    <>
      <Divider>{t('feedback.orSendHere')}</Divider>
      <View style={styles.categories}>
        {FEEDBACK_CATEGORIES.map((category) => (
          <CategoryPill
            key={category}
            category={category}
            selected={category === form.category}
            onPress={() => form.setCategory(category)}
          />
        ))}
      </View>
      <View style={styles.field}>
        <View style={styles.labelLine}>
          <Label>{t('feedback.messageLabel')}</Label>
          <Text style={[typography.labelMd, typography.tabular, { color: colors.onSurfaceVariant }]}>
            {`${form.message.length}/${LONGEST_MESSAGE}`}
          </Text>
        </View>
        <Input
          multiline
          numberOfLines={4}
          value={form.message}
          onChangeText={form.setMessage}
          aria-label={t('feedback.messageLabel')}
          placeholder={t('feedback.messagePlaceholder')}
          wrong={form.error !== null}
          testID="feedback-message-input"
        />
      </View>
      <View style={styles.field}>
        <Label>{email ? t('feedback.contactWithEmail', { email }) : t('feedback.contactOptional')}</Label>
        <Input
          value={form.contact}
          onChangeText={form.setContact}
          autoCapitalize="none"
          aria-label={t('feedback.contactOptional')}
          placeholder={email ?? t('feedback.contactPlaceholder')}
          testID="feedback-contact-input"
        />
      </View>
      {form.error ? (
        <Text role="alert" style={[typography.bodySm, { color: colors.error }]}>
          {form.error}
        </Text>
      ) : null}
      <View style={styles.notice}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('feedback.privacyNotice')}
        </Text>
        <LegalLink path="/privacy" label={t('feedback.privacyPolicy')} />
        <LegalLink path="/consent" label={t('feedback.dataConsent')} />
      </View>
      <Button
        fullWidth
        label={t(form.sending ? 'feedback.sending' : 'feedback.submit')}
        loading={form.sending}
        disabled={!form.canSubmit}
        testID="feedback-submit-btn"
        onPress={() => void form.handleSubmit()}
      />
    </>
  );
}

function Divider({ children }: { children: string }) {
  const { colors, typography } = useTheme().theme;
  // One element can stand in two places, as React makes a separate View for each. Both grow
  // equally, which keeps the text centred.
  const line = <View style={[styles.line, { backgroundColor: colors.outlineVariant }]} />;
  return (
    <View style={styles.divider}>
      {line}
      <Text style={[typography.labelMd, styles.dividerText, { color: colors.onSurfaceVariant }]}>
        {children}
      </Text>
      {line}
    </View>
  );
}

interface CategoryPillProps {
  category: FeedbackCategory;
  selected: boolean;
  onPress: () => void;
}

/**
 * The pill keeps no choice of its own: form.category holds a single value, so choosing one pill
 * releases the other.
 */
function CategoryPill({ category, selected, onPress }: CategoryPillProps) {
  const { colors, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { fontScale } = useWindowDimensions();
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      accessibilityState={{ selected }}
      aria-pressed={selected}
      testID={`feedback-cat-${category}`}
      hitSlop={CATEGORY_REACH}
      onPress={onPress}
      style={({ pressed }) => [
        styles.category,
        {
          // With large letters the four stand on two lines.
          flexBasis: LEAST_CATEGORY_WIDTH * fontScale,
          borderRadius: radius.full,
          backgroundColor: selected ? colors.secondaryContainer : colors.glass.cardSubtleFill,
          borderColor: selected ? colors.primary : colors.glass.rimBorder,
        },
        pressed && styles.pressed,
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <TouchReach {...CATEGORY_REACH} />
      <FittedText
        minimumScale={0.8}
        style={[
          typography.labelMd,
          selected
            ? { color: colors.onSecondaryContainer, fontWeight: '700' }
            : { color: colors.onSurface, fontWeight: '500' },
        ]}
      >
        {t(`feedback.categories.${category}`)}
      </FittedText>
    </Pressable>
  );
}

/**
 * Shrinking lets a long label wrap beside the counter; React Native texts do not shrink in a row
 * by default, and the counter would be pushed out.
 */
function Label({ children }: { children: ReactNode }) {
  const { colors, typography } = useTheme().theme;
  return (
    <Text style={[typography.labelMd, styles.label, { color: colors.onSurfaceVariant }]}>{children}</Text>
  );
}

/**
 * The caller's props are spread first, so a style, onFocus or onBlur passed in would be replaced
 * by the ones set here. "wrong" is taken out beforehand because TextInput has no such prop.
 */
function Input({ wrong = false, ...input }: TextInputProps & { wrong?: boolean }) {
  const { colors, radius, typography } = useTheme().theme;
  const [focused, setFocused] = useState(false);
  // An error outranks focus, so the border stays in the error colour while the text is being
  // corrected.
  const borderColor = () => {
    if (wrong) return colors.error;
    return focused ? colors.glass.focusRing : colors.glass.rimBorder;
  };
  return (
    <TextInput
      {...input}
      aria-invalid={wrong}
      placeholderTextColor={colors.outline}
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      style={[
        typography.bodyMd,
        styles.input,
        input.multiline && styles.message,
        noBrowserRing,
        {
          borderRadius: radius.md,
          color: colors.onSurface,
          backgroundColor: colors.glass.cardFill,
          borderColor: borderColor(),
        },
      ]}
    />
  );
}

/**
 * The locale goes into the address, so the document is asked for in the language of the app.
 */
function LegalLink({ path, label }: { path: string; label: string }) {
  const { colors, typography } = useTheme().theme;
  const { locale } = useAppTranslation();
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="link"
      hitSlop={LINK_REACH}
      onPress={() => {
        // The message can be sent without having read them.
        linking.open(buildLegalDocumentUrl(path, locale)).catch(() => {});
      }}
      style={[styles.link, focused ? ringOutline(colors) : noBrowserRing]}
    >
      <TouchReach {...LINK_REACH} />
      <Text style={[typography.labelMd, styles.linkText, { color: colors.primary }]}>{label}</Text>
    </Pressable>
  );
}

/**
 * In a multiline input "message" follows "input", so its 104 replaces the height of 48. Android
 * would centre the text vertically without textAlignVertical.
 */
const styles = StyleSheet.create({
  divider: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  dividerText: { flexShrink: 1, textAlign: 'center' },
  line: { flex: 1, height: 1 },
  categories: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  category: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    minHeight: 38,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderWidth: 1,
  },
  pressed: { opacity: 0.85 },
  field: { gap: 6 },
  labelLine: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  label: { flexShrink: 1 },
  input: { minHeight: 48, paddingHorizontal: 14, paddingVertical: 10, borderWidth: 1 },
  message: { minHeight: 104, textAlignVertical: 'top' },
  notice: { gap: 8, alignItems: 'flex-start' },
  link: { minHeight: 32, justifyContent: 'center' },
  linkText: { textDecorationLine: 'underline' },
});
