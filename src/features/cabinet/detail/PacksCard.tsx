import { StyleSheet, Text, View } from 'react-native';
import type { BadgeProps } from '@/components/controls/Badge';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import type { LocaleCode } from '@/core/languages';
import { tCore } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, ProgressBar, useTheme } from '@/design';
import { PACK_CYCLE_PRESETS } from '@/domain/cabinet/packPresets';
import type { PackSummary } from '@/domain/cabinet/packSummary';
import { formatPacksCount } from '@/domain/cabinet/packs';
import type { CabinetBatch, CabinetMedicine } from '@/domain/records/cabinet';
import { cabinetText, formatAmount, stockUnitLabel } from '../cabinetText';
import { contentText, expirySuffix } from './batchText';
import type { AdjustStock } from './MedicinePage';
import { StockRow } from './StockRow';

interface PacksCardProps {
  medicine: CabinetMedicine;
  packs: PackSummary;
  /** Absent for who may not change the stock. */
  onAdjust: AdjustStock | undefined;
  onAddPack: () => void;
  onStartNext: () => void;
}

/** The open pack of a medicine that is counted in whole packs, and those in reserve. */
export function PacksCard({ medicine, packs, onAdjust, onAddPack, onStartNext }: PacksCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { activePack, sealedPacks, sealedCount } = packs;
  const tapToEdit = onAdjust ? t('detail.packs.tapToEditSuffix') : '';
  return (
    <Card style={{ gap: spacing.md }} testID="medicine-packs">
      <View style={{ gap: 2 }}>
        <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
          <Text
            role="heading"
            aria-level={2}
            style={[typography.titleMd, styles.rest, { color: colors.onSurface }]}
          >
            {t('detail.packs.title')}
          </Text>
          <Badge {...reserveBadge(packs, locale)} />
        </View>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {cycleText(medicine, locale)}
        </Text>
      </View>

      {activePack ? (
        <ActivePack medicine={medicine} packs={packs} pack={activePack} onAdjust={onAdjust} />
      ) : (
        <Text
          style={[
            typography.bodyMd,
            {
              padding: spacing.md,
              borderRadius: radius.sm,
              backgroundColor: colors.surfaceLow,
              color: colors.onSurfaceVariant,
            },
          ]}
        >
          {t(sealedCount > 0 ? 'detail.packs.nextAutoOpen' : 'detail.packs.noPacksHint')}
        </Text>
      )}

      {sealedCount > 0 && (
        <View style={{ gap: spacing.sm }}>
          <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
            {t('detail.packs.sealedHeader', { count: sealedCount }) + tapToEdit}
          </Text>
          {sealedPacks.map((pack, position) => (
            <StockRow
              key={pack.id}
              title={packTitle(pack, position, locale)}
              content={<Badge label={contentText(pack, locale)} />}
              onPress={onAdjust && (() => onAdjust(pack.id))}
            />
          ))}
        </View>
      )}

      {onAdjust && (
        <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
          <Button
            size="sm"
            variant="secondary"
            icon="sys-add"
            label={t('detail.packs.quickAddPack', {
              packSize: formatAmount(medicine.packSize, locale),
              unit: stockUnitLabel(medicine, locale),
            })}
            onPress={() => onAddPack()}
            testID="medicine-add-pack"
          />
          {activePack && sealedCount > 0 && (
            <Button
              size="sm"
              variant="outline"
              label={t('detail.packs.startNextPack')}
              onPress={() => onStartNext()}
            />
          )}
        </View>
      )}
    </Card>
  );
}

function reserveBadge({ sealedCount, activePack }: PackSummary, locale: LocaleCode): BadgeProps {
  if (sealedCount > 0) {
    const packs = formatPacksCount(sealedCount, locale);
    return { label: cabinetText('detail.packs.reserveBadge', locale, { packs }), tone: 'success' };
  }
  return activePack
    ? { label: cabinetText('detail.packs.lastPackBadge', locale), tone: 'warning' }
    : { label: cabinetText('detail.packs.noPacksBadge', locale), tone: 'error' };
}

/** A preset that only another version knows counts as none. */
function cycleText({ packCyclePreset }: CabinetMedicine, locale: LocaleCode): string {
  const isKnown = packCyclePreset && Object.hasOwn(PACK_CYCLE_PRESETS, packCyclePreset);
  if (!isKnown || packCyclePreset === 'NONE') return cabinetText('detail.packs.defaultSubtitle', locale);
  const presetTitle = tCore(`packs.presets.${packCyclePreset}.title`, { lng: locale });
  return cabinetText('detail.packs.cycleSubtitle', locale, { presetTitle });
}

function packTitle(pack: CabinetBatch, position: number, locale: LocaleCode): string {
  const name = cabinetText('detail.packs.packNumber', locale, { index: pack.packIndex ?? position + 1 });
  return [name, pack.batchNumber].filter(Boolean).join(' · ') + expirySuffix(pack, locale);
}

interface ActivePackProps extends Pick<PacksCardProps, 'medicine' | 'packs' | 'onAdjust'> {
  pack: CabinetBatch;
}

function ActivePack({ medicine, packs, pack, onAdjust }: ActivePackProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { activeTaken, packSize, nextPillIsPlacebo } = packs;
  const unit = stockUnitLabel(medicine, locale);
  const header = t('detail.packs.activeHeader', {
    day: packs.nextPillNumber ?? 1,
    packSize: formatAmount(packSize, locale),
  });
  const box = {
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: radius.md,
    backgroundColor: colors.primarySoft,
  };
  const content = (
    <>
      <View style={[styles.line, { gap: spacing.sm }]}>
        <Text style={[typography.titleSm, styles.rest, { color: colors.onSurface }]}>{header}</Text>
        <Text style={[typography.titleSm, typography.tabular, styles.whole, { color: colors.onSurface }]}>
          {`${contentText(pack, locale)} ${unit}`}
        </Text>
        {onAdjust && <DecorativeIcon name="sys-edit" size={16} color={colors.primary} appearance="glyph" />}
      </View>
      <ProgressBar
        label={header}
        progress={activeTaken / packSize}
        tone={nextPillIsPlacebo ? 'warning' : 'primary'}
      />
      <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
        {phaseText(packs, unit, locale) +
          expirySuffix(pack, locale) +
          (onAdjust ? t('detail.packs.tapToEditSuffix') : '')}
      </Text>
    </>
  );
  if (!onAdjust) return <View style={box}>{content}</View>;
  return (
    <PressArea testID="medicine-active-pack" onPress={() => onAdjust(pack.id)} style={box}>
      {content}
    </PressArea>
  );
}

/** Says where in its cycle the pack is, or how much of it is gone. */
function phaseText(packs: PackSummary, unit: string, locale: LocaleCode): string {
  const { activeUnitsPerPack: active, placeboUnitsPerPack: placebo } = packs;
  if (packs.nextPillIsPlacebo) return cabinetText('detail.packs.placeboPhase', locale, { active });
  if (active && placebo) return cabinetText('detail.packs.activePhase', locale, { active, placebo });
  return cabinetText('detail.packs.takenProgress', locale, {
    taken: formatAmount(packs.activeTaken, locale),
    packSize: formatAmount(packs.packSize, locale),
    unit,
  });
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  rest: { flexGrow: 1, flexShrink: 1 },
  whole: { flexShrink: 0 },
});
