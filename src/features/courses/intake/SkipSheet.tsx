import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BottomSheet, Button, Chip, TextInputField, useTheme } from '@/design';
import { SKIP_REASONS } from '@/domain/records/enumerations';
import { getSkipReasonLabel } from '@/domain/records/labels';
import type { IntakeEntry } from './intakeEntry';

interface SkipSheetProps {
  visible: boolean;
  entry: IntakeEntry;
  busy: boolean;
  onChange: (changes: Partial<IntakeEntry>) => void;
  onConfirm: () => void;
  onClose: () => void;
}

export function SkipSheet({ visible, entry, busy, onChange, onConfirm, onClose }: SkipSheetProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  return (
    <BottomSheet visible={visible} title={t('intakeDetail.skipSheet.title')} onClose={onClose}>
      <View style={[styles.reasons, { gap: spacing.sm }]}>
        {SKIP_REASONS.map((reason) => (
          <Chip
            key={reason}
            label={getSkipReasonLabel(reason, locale)}
            selected={reason === entry.skipReason}
            onPress={() => onChange({ skipReason: reason })}
          />
        ))}
      </View>
      <TextInputField
        label={t('intakeDetail.skipSheet.commentLabel')}
        placeholder={t('intakeDetail.skipSheet.commentPlaceholder')}
        value={entry.note}
        onChangeText={(note) => onChange({ note })}
      />
      <Button
        fullWidth
        variant="danger"
        icon="status-missed"
        label={t('intakeDetail.skipSheet.confirm')}
        loading={busy}
        onPress={onConfirm}
      />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ reasons: { flexDirection: 'row', flexWrap: 'wrap' } });
