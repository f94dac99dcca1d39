/*
 * Draws the bar below the care event form, with the way back and the save button. It keeps no
 * state: the form's owner says through isSaving when a save is running and receives both presses.
 */
import { StyleSheet, View } from 'react-native';
import { ActionBar } from '@/components/layout/ActionBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';

/** As wide as the form's cards. */
const WIDEST_CONTENT = 608;

interface FormFooterProps {
  isSaving: boolean;
  onBack: () => void;
  onSave: () => void;
}

/**
 * While isSaving is true the save button shows its loading state; the way back is left as it is.
 * The handlers are wrapped so that they are called without arguments.
 */
export function FormFooter({ isSaving, onBack, onSave }: FormFooterProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <ActionBar leastSpaceBelow={spacing.md} style={styles.bar}>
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
    </ActionBar>
  );
}

const styles = StyleSheet.create({
  bar: { alignItems: 'center' },
  // In a zoomed page the way back goes below: beside the upper line floats the feedback button.
  buttons: { flexDirection: 'row', flexWrap: 'wrap-reverse', width: '100%', maxWidth: WIDEST_CONTENT },
  rest: restOfRow(140),
});
