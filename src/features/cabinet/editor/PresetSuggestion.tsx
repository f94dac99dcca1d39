import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, useTheme } from '@/design';
import { detectKnownPackMedicinePreset } from '@/domain/cabinet/packPresets';
import { formatAmount, stockUnitLabel } from '../cabinetText';
import { acceptSuggestion } from './formChanges';
import type { MedicineEditing } from './useMedicineEditor';

/** Offers to count a medicine in whole packs whose packs are one person's cycles. */
export function PresetSuggestion({ form, medicine, family, change }: MedicineEditing) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const suggestion = detectKnownPackMedicinePreset(form);
  const isFollowed = form.exclusiveToOwner && form.packAccountingMode === 'WHOLE_PACKS';
  if (!suggestion || form.presetSuggestionDismissed || isFollowed) return null;
  return (
    <Card tone="primarySoft" style={{ gap: spacing.md, padding: spacing.md }}>
      <View style={[styles.line, { gap: spacing.sm }]}>
        <DecorativeIcon name="sched-repeat" size={24} color={colors.primary} />
        <View style={[styles.texts, { gap: spacing.xs }]}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>
            {t('edit.presetSuggestion.title')}
          </Text>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t('edit.presetSuggestion.body', {
              reason: suggestion.reasonRu,
              packSize: formatAmount(suggestion.packSize, locale),
              unit: stockUnitLabel(form, locale),
            })}
          </Text>
        </View>
      </View>
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button
          size="sm"
          label={t('edit.presetSuggestion.enableButton')}
          onPress={() => change(acceptSuggestion(suggestion, form, family, !medicine))}
        />
        <Button
          size="sm"
          variant="ghost"
          label={t('common.no')}
          onPress={() => change({ presetSuggestionDismissed: true })}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'flex-start' },
  texts: { flex: 1, minWidth: 0 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap' },
});
