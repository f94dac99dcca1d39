/*
 * Shows the linked cabinet medicine with its form, stock, pack size and expiry, and compares the
 * stock with what the course is estimated to need. The outcome of that comparison is one text or
 * null, and it decides about both the warning note and the restock button. Unlinking is offered
 * whenever the banner is visible, editing the details only for a streamlined medicine. Both are
 * left to the parent through callbacks.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Note } from '@/components/layout/Note';
import { formatFullDateLocalized } from '@/core/dates';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, MedicationFormTile, useTheme } from '@/design';
import { nameWithStrength } from '@/domain/cabinet/courseNames';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { DosageUnit } from '@/domain/records/enumerations';
import { getFormLabel, getUnitLabel } from '@/domain/records/labels';
import { RestockButton } from './RestockButton';

interface LinkedCabinetBannerProps {
  /**
   * Undefined while no medicine is linked, and then the banner renders nothing.
   */
  linkedCabinet: CabinetMedicine | undefined;
  /**
   * Hides the banner even though a medicine is linked.
   */
  hideOnReview: boolean;
  /** The medicine is taken as it is, without steps of its own. */
  isStreamlinedFromCabinet: boolean;
  /**
   * Null when there is no estimate. The banner can then warn of an empty stock, but not of a short
   * one.
   */
  estimatedCourseUnits: number | null;
  /** In which the medicine and the estimate are counted. */
  stockUnit: DosageUnit;
  onEditDetails: () => void;
  onUnlink: () => void;
}

/** The cabinet's medicine that the course will draw on, with a warning when it will not last. */
export function LinkedCabinetBanner({
  linkedCabinet,
  hideOnReview,
  isStreamlinedFromCabinet,
  estimatedCourseUnits,
  stockUnit,
  onEditDetails,
  onUnlink,
}: LinkedCabinetBannerProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  // This has to stay below the hooks, which must run on every render, and above the first use of
  // linkedCabinet, which is known to exist from here on.
  if (!linkedCabinet || hideOnReview) return null;

  const { expiryDateIso } = linkedCabinet;
  // The amount shown and the amount compared both come from this figure, not straight from the
  // record's remainingUnits, so the text and the warning cannot disagree.
  const remainingUnits = getEffectiveCabinetRemaining(linkedCabinet);
  const unit = getUnitLabel(stockUnit, locale);
  // Text for display only; the comparisons below use the number.
  const remaining = formatNumberLocalized(remainingUnits, 1, locale);
  // Shared by the two wordings of the details line; the one with an expiry date adds only that
  // date.
  const meta = {
    form: getFormLabel(linkedCabinet.form, locale),
    remaining,
    packSize: formatNumberLocalized(linkedCabinet.packSize, 1, locale),
    unit,
  };
  // The empty stock is checked first, so 0 left for a course of 30 reads as out of stock, not as
  // short. With 20 left for 30 the text names both numbers. Exactly 30 for 30 is enough and gives
  // null, as does 5 left with no estimate.
  const warning = () => {
    if (remainingUnits <= 0) return t('wizard.linkedBanner.outOfStockWarning');
    if (estimatedCourseUnits === null || remainingUnits >= estimatedCourseUnits) return null;
    const needed = formatNumberLocalized(estimatedCourseUnits, 1, locale);
    return t('wizard.linkedBanner.shortForCourseWarning', { needed, unit, remaining });
  };
  // Worked out once, so that the note and the restock button appear and vanish together.
  const warningText = warning();
  return (
    <Card tone="glass" style={{ gap: spacing.md }} testID="wizard-linked-medicine">
      <View style={[styles.row, { gap: spacing.md }]}>
        <MedicationFormTile form={linkedCabinet.form} size={44} iconSize={24} />
        <View style={[styles.texts, { gap: spacing.xs }]}>
          <View style={[styles.wrapping, { gap: spacing.xs }]}>
            <Badge tone="primary" icon="nav-medications" label={t('wizard.linkedBanner.fromCabinetBadge')} />
            {isStreamlinedFromCabinet && (
              <Badge tone="success" label={t('wizard.linkedBanner.fastWizardBadge')} />
            )}
          </View>
          <Text style={[typography.titleMd, { color: colors.onSurface }]}>
            {nameWithStrength(linkedCabinet)}
          </Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {expiryDateIso
              ? t('wizard.linkedBanner.metaWithExpiry', {
                  ...meta,
                  expiry: formatFullDateLocalized(expiryDateIso, locale),
                })
              : t('wizard.linkedBanner.meta', meta)}
          </Text>
        </View>
      </View>
      {warningText && <Note tone="warning" icon="status-attention" text={warningText} />}
      <View style={[styles.wrapping, { gap: spacing.sm }]}>
        {warningText && <RestockButton medicineId={linkedCabinet.id} />}
        {isStreamlinedFromCabinet && (
          <Button
            variant="tonal"
            size="sm"
            label={t('wizard.linkedBanner.editDetailsBtn')}
            onPress={() => onEditDetails()}
          />
        )}
        <Button
          variant="outline"
          size="sm"
          label={t('wizard.linkedBanner.unlinkBtn')}
          onPress={() => onUnlink()}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  wrapping: { flexDirection: 'row', flexWrap: 'wrap' },
});
