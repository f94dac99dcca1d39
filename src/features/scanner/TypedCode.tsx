import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Chip, useTheme } from '@/design';
import { LookupField } from './LookupField';

export interface TypedCodeProps {
  isCodeRead: boolean;
  loading: boolean;
  rawCode: string;
  showManualCodeInput: boolean;
  onToggleManualCodeInput: () => void;
  onChangeRawCode: (text: string) => void;
  onRunCodeLookup: (text: string) => void;
}

/** For codes that the camera does not read: the digits beneath the bars. */
export function TypedCode({
  isCodeRead,
  loading,
  rawCode,
  showManualCodeInput,
  onToggleManualCodeInput,
  onChangeRawCode,
  onRunCodeLookup,
}: TypedCodeProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const lookUp = () => onRunCodeLookup(rawCode);
  return (
    <>
      {!isCodeRead && (
        <View style={[styles.row, { gap: spacing.sm, paddingHorizontal: spacing.xs }]}>
          <Text style={[typography.bodySm, styles.hint, { color: colors.onSurfaceVariant }]}>
            {t('scanner.viewport.autoScanHint')}
          </Text>
          <Chip
            label={t(
              showManualCodeInput ? 'scanner.viewport.hideInputBtn' : 'scanner.viewport.typeDigitsBtn',
            )}
            onPress={onToggleManualCodeInput}
          />
        </View>
      )}
      {showManualCodeInput && (
        <View style={[styles.row, { gap: spacing.sm }]}>
          <LookupField
            isCode
            label={t('scanner.viewport.barcodePlaceholder')}
            value={rawCode}
            onChangeText={onChangeRawCode}
            onSubmit={lookUp}
            testID="scanner-code"
          />
          <Button
            size="sm"
            label={loading ? '…' : t('scanner.viewport.checkCodeBtn')}
            loading={loading}
            onPress={lookUp}
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  hint: { flex: 1, minWidth: 0 },
});
