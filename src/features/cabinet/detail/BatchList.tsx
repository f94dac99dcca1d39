import { useState } from 'react';
import { Text, View } from 'react-native';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';
import type { CabinetBatch } from '@/domain/records/cabinet';
import type { MedicineView } from '../useMedicine';
import { contentText, expirySuffix, expiryTone } from './batchText';
import type { AdjustStock } from './MedicinePage';
import { StockRow } from './StockRow';
import { toneColor } from './SummaryPanel';

interface BatchListProps {
  view: MedicineView;
  /** Absent for who may not change the stock. */
  onAdjust: AdjustStock | undefined;
}

/** The batches of a medicine that is counted in units; those that are used up only on request. */
export function BatchList({ view: { medicine, today }, onAdjust }: BatchListProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const [showsFinished, setShowsFinished] = useState(false);
  const batches = medicine.batches ?? [];
  const active = batches.filter((batch) => batch.remainingUnits > 0);
  const finished = batches.filter((batch) => !active.includes(batch));
  if (batches.length === 0) return null;

  const open = (batch: CabinetBatch) => onAdjust && (() => onAdjust(batch.id));
  const quiet = { color: colors.onSurfaceVariant };
  return (
    <View style={{ gap: spacing.sm }}>
      <Text style={[typography.labelMd, quiet]}>
        {t('detail.batches.header', { count: active.length }) +
          (onAdjust ? t('detail.packs.tapToEditSuffix') : '')}
      </Text>
      {active.length === 0 && <Text style={[typography.bodyMd, quiet]}>{t('detail.batches.noActive')}</Text>}
      {active.map((batch, position) => {
        const tone = expiryTone(batch, today);
        const color = toneColor(tone, colors);
        const name = batch.batchNumber || t('detail.batches.batchFallback', { index: position + 1 });
        return (
          <StockRow
            key={batch.id}
            title={name + (expirySuffix(batch, locale) || t('detail.batches.noExpirySuffix'))}
            note={
              batch.openedDateIso
                ? t('detail.batches.openedOn', {
                    date: formatShortDateLocalized(batch.openedDateIso, locale),
                  })
                : undefined
            }
            color={color}
            borderColor={tone === 'error' ? colors.error : undefined}
            content={
              <Text
                style={[
                  typography.titleSm,
                  typography.tabular,
                  { color: tone === 'error' ? colors.error : colors.onSurface },
                ]}
              >
                {contentText(batch, locale)}
              </Text>
            }
            onPress={open(batch)}
          />
        );
      })}
      {finished.length > 0 && (
        <Button
          size="sm"
          variant="ghost"
          label={
            showsFinished
              ? t('detail.batches.hideFinished')
              : t('detail.batches.showFinished', { count: finished.length })
          }
          onPress={() => setShowsFinished(!showsFinished)}
        />
      )}
      {showsFinished &&
        finished.map((batch, position) => (
          <StockRow
            key={batch.id}
            dimmed
            icon="sys-delete"
            title={
              (batch.batchNumber || t('detail.batches.finishedFallback', { index: position + 1 })) +
              expirySuffix(batch, locale)
            }
            content={
              <Text style={[typography.titleSm, typography.tabular, quiet]}>
                {contentText({ ...batch, remainingUnits: 0 }, locale)}
              </Text>
            }
            onPress={open(batch)}
          />
        ))}
    </View>
  );
}
