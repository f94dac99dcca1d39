import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, GlassSurface, useBreakpoint, useTheme } from '@/design';

/** On wide windows the feedback button floats in the lower left corner. */
const FEEDBACK_SPACE = 80;
/** As wide as the form's cards. */
const WIDEST_CONTENT = 608;

interface FormFooterProps {
  isSaving: boolean;
  onBack: () => void;
  onSave: () => void;
}

export function FormFooter({ isSaving, onBack, onSave }: FormFooterProps) {
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const { isCompact } = useBreakpoint();
  const { bottom } = useSafeAreaInsets();
  return (
    <GlassSurface
      depth="panel"
      bordered={false}
      highlightTop={false}
      borderRadius={0}
      style={[
        styles.bar,
        {
          paddingTop: spacing.md,
          paddingHorizontal: isCompact ? spacing.lg : FEEDBACK_SPACE,
          paddingBottom: Math.max(bottom, spacing.md),
          borderTopColor: colors.glass.rimBorder,
        },
      ]}
    >
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button variant="ghost" label={t('careEventForm.back')} onPress={() => onBack()} />
        <Button
          icon="sys-confirm"
          label={t('careEventForm.save')}
          loading={isSaving}
          onPress={() => onSave()}
          style={styles.rest}
          testID="care-event-save"
        />
      </View>
    </GlassSurface>
  );
}

const styles = StyleSheet.create({
  bar: { alignItems: 'center', borderTopWidth: 1 },
  buttons: { flexDirection: 'row', width: '100%', maxWidth: WIDEST_CONTENT },
  rest: { flex: 1 },
});
