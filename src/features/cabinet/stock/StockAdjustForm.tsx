import { StyleSheet, Text, View } from 'react-native';
import { SidewaysRow } from '@/components/layout/SidewaysRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Banner, Button, Card, Chip, useTheme } from '@/design';
import { SAME_STOCK } from '@/domain/cabinet/batches';
import { numberText } from '@/domain/intakes/typedFigures';
import type { CabinetBatch } from '@/domain/records/cabinet';
import { formatAmount, stockUnitLabel } from '../cabinetText';
import { AmountStepper } from './AmountStepper';
import { BatchDetails } from './BatchDetails';
import { RemoveBatch } from './RemoveBatch';
import { findBatch, type StockFigures, stockFigures } from './stockEdit';
import type { StockEditing } from './useStockEdit';

export function StockAdjustForm(stock: StockEditing) {
  const { medicine, edit, running, change } = stock;
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const batch = findBatch(medicine, edit.selectedBatchId);
  const figures = stockFigures(edit, medicine);
  const unit = stockUnitLabel(medicine, locale);
  const setAmount = (amount: string) => change({ texts: { ...edit.texts, amount }, error: null });
  const detailsLabel = () => {
    if (edit.detailsOpen) return t('stockAdjust.hidePackParams');
    return t(batch ? 'stockAdjust.showBatchParams' : 'stockAdjust.changePackSize');
  };
  return (
    <>
      {stock.offered.length > 1 && <BatchChips {...stock} />}
      <ChangeCard figures={figures} isOfBatch={batch !== undefined} unit={unit} />
      {!edit.detailsOpen && <Problem {...stock} />}
      <AmountStepper text={edit.texts.amount} figures={figures} unit={unit} onChange={setAmount} />
      <View style={[styles.wrapping, { gap: spacing.sm }]}>
        {figures.presets.map(({ name, units }) => (
          <Chip
            key={name}
            label={t(`stockAdjust.presets.${name}`, { amount: formatAmount(units, locale) })}
            selected={Math.abs(figures.target - units) < SAME_STOCK}
            onPress={() => setAmount(numberText(units, locale))}
          />
        ))}
      </View>
      {figures.target > figures.capacity && !edit.detailsOpen && (
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {t('stockAdjust.packSizeAutoGrow', {
            from: formatAmount(figures.capacity, locale),
            to: formatAmount(figures.target, locale),
            unit,
          })}
        </Text>
      )}
      <Button
        variant="ghost"
        size="sm"
        icon={edit.detailsOpen ? 'sys-close' : 'sys-edit'}
        label={detailsLabel()}
        onPress={() => change({ detailsOpen: !edit.detailsOpen })}
        testID="stock-details-toggle"
      />
      {edit.detailsOpen && (
        <BatchDetails edit={edit} isOfBatch={batch !== undefined} unit={unit} onChange={change} />
      )}
      {/* With the details open, the place below the amount may be scrolled away. */}
      {edit.detailsOpen && <Problem {...stock} />}
      <Button
        fullWidth
        label={t(running === 'save' ? 'stockAdjust.saving' : 'stockAdjust.saveButton')}
        disabled={running !== null}
        onPress={stock.handleSave}
        testID="stock-save"
      />
      {batch && <RemoveBatch {...stock} batch={batch} unit={unit} />}
    </>
  );
}

function BatchChips({ offered, isWholePacks, edit, pick }: StockEditing) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const label = (batch: CabinetBatch, position: number) => {
    const index = position + 1;
    const remaining = formatAmount(batch.remainingUnits, locale);
    const packSize = formatAmount(batch.packSize, locale);
    if (!isWholePacks) {
      const name = batch.batchNumber || t('detail.batches.batchFallback', { index });
      return `${name} · ${remaining}/${packSize}`;
    }
    return batch.packStatus === 'ACTIVE'
      ? t('stockAdjust.chipActivePack', { remaining, packSize })
      : t('stockAdjust.chipPack', { index: batch.packIndex ?? index, remaining, packSize });
  };
  return (
    <View style={{ gap: spacing.xs }}>
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
        {t(isWholePacks ? 'stockAdjust.selectPack' : 'stockAdjust.selectBatch')}
      </Text>
      <SidewaysRow contentContainerStyle={{ gap: spacing.sm, paddingVertical: 2 }}>
        {offered.map((batch, position) => (
          <Chip
            key={batch.id}
            label={label(batch, position)}
            selected={batch.id === edit.selectedBatchId}
            onPress={() => pick(batch.id)}
          />
        ))}
      </SidewaysRow>
    </View>
  );
}

interface ChangeCardProps {
  figures: StockFigures;
  isOfBatch: boolean;
  unit: string;
}

/** What is there now, and what will be. */
function ChangeCard({ figures: { current, target, change }, isOfBatch, unit }: ChangeCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const badge = () => {
    if (Math.abs(change) < SAME_STOCK) return <Badge label={t('stockAdjust.noChanges')} />;
    const size = `${formatAmount(Math.abs(change), locale)} ${unit}`;
    return change > 0 ? (
      <Badge tone="success" label={`+${size}`} />
    ) : (
      <Badge tone="warning" label={`−${size}`} />
    );
  };
  return (
    <Card
      tone="low"
      style={[styles.change, { columnGap: spacing.md, rowGap: spacing.xs, padding: spacing.md }]}
    >
      <View style={styles.texts}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t(isOfBatch ? 'stockAdjust.factualInPack' : 'stockAdjust.factualInCabinet')}
        </Text>
        <Text style={[typography.titleLg, typography.tabular, { color: colors.onSurface }]}>
          {`${formatAmount(current, locale)} → ${formatAmount(target, locale)} ${unit}`}
        </Text>
      </View>
      <View>{badge()}</View>
    </Card>
  );
}

/** The sheet hides toasts, so what is wrong is said here. */
function Problem({ edit, failure }: StockEditing) {
  const { t } = useAppTranslation('cabinet');
  if (edit.error) {
    return <Banner tone="error" title={t('stockAdjust.errorBannerTitle')} message={t(edit.error)} />;
  }
  if (failure === 'refused') return <Banner tone="error" message={t('edit.errors.noEditPermission')} />;
  return failure && <Banner tone="error" message={t('errorState.defaultTitle', { ns: 'ui' })} />;
}

const styles = StyleSheet.create({
  wrapping: { flexDirection: 'row', flexWrap: 'wrap' },
  change: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  texts: { flexGrow: 1, flexShrink: 1, gap: 2 },
});
