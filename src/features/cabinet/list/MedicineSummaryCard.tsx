/*
 * Shows one medicine's form, name, stock and expiry, with buttons that lead to its page and to
 * replenishing it. Unlike the rows it takes the bare record and not the facts, so it asks the
 * domain functions for the remaining amount and the expiry date when it renders.
 */
import { StyleSheet, Text, View } from 'react-native';
import { formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, MedicationFormTile, useTheme } from '@/design';
import { getEffectiveCabinetRemaining, getEffectiveMedicineExpiry } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { getFormLabel } from '@/domain/records/labels';
import { formatAmount, stockUnitLabel } from '../cabinetText';
import { openMedicine, openMedicineEditor } from '../openMedicine';

interface MedicineSummaryCardProps {
  medicine: CabinetMedicine;
  /**
   * Governs the replenish button alone; the button for details is there in either case.
   */
  mayEdit: boolean;
}

/** The selected medicine beside the list on a wide window. */
export function MedicineSummaryCard({ medicine, mayEdit }: MedicineSummaryCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  // Asked of the domain and not read from the record's own field, as is the remaining amount
  // below, because batches carry units and dates of their own. Without a date the expiry line is
  // left out.
  const { expiryDateIso } = getEffectiveMedicineExpiry(medicine);
  // Shared by the stock and expiry lines. It is built while rendering because its colour comes
  // from the current theme.
  const quiet = [typography.bodyMd, { color: colors.onSurfaceVariant }];
  // The name is a heading of level 2, one below the list's title in CabinetHeader.
  return (
    <Card tone="glass" testID="cabinet-summary" style={{ gap: spacing.md }}>
      <View style={[styles.line, { gap: spacing.md }]}>
        <MedicationFormTile form={medicine.form} size={46} iconSize={24} />
        <View style={styles.texts}>
          <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
            {medicine.name}
          </Text>
          <Text style={quiet}>
            {t('list.desktop.stockLine', {
              form: getFormLabel(medicine.form, locale),
              remaining: formatAmount(getEffectiveCabinetRemaining(medicine), locale),
              packSize: formatAmount(medicine.packSize, locale),
              unit: stockUnitLabel(medicine, locale),
            })}
          </Text>
          {expiryDateIso && (
            <Text style={quiet}>
              {t('list.desktop.expiryLine', { date: formatFullDateLocalized(expiryDateIso, locale) })}
            </Text>
          )}
        </View>
      </View>
      <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
        <Button label={t('list.desktop.details')} onPress={() => openMedicine(medicine.id)} />
        {mayEdit && (
          <Button
            variant="secondary"
            label={t('common.replenish')}
            onPress={() => openMedicineEditor(medicine.id, 'replenish')}
          />
        )}
      </View>
    </Card>
  );
}

/**
 * The texts take the width beside the tile and may shrink below their natural width, so a long
 * name wraps there.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
