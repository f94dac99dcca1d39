import { StyleSheet, Text, View } from 'react-native';
import type { BadgeProps } from '@/components/controls/Badge';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { FittedText } from '@/components/controls/FittedText';
import { PressArea } from '@/components/controls/PressArea';
import type { LocaleCode } from '@/core/languages';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, GlassSurface, type Palette, useTheme } from '@/design';
import { getExclusiveOwnerId } from '@/domain/cabinet/packs';
import { stockUnitOfMedicine } from '@/domain/cabinet/stockUnit';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { DosageUnit } from '@/domain/records/enumerations';
import { getFormLabel } from '@/domain/records/labels';
import { trimmed } from '@/domain/records/storedTexts';
import { cabinetText, formatAmount, stockUnitLabel } from '../cabinetText';
import { Halves } from '../Halves';
import { MedicinePicture } from '../MedicinePicture';
import type { MedicineFacts } from '../medicineFacts';
import type { MedicineView } from '../useMedicine';
import type { AdjustStock } from './MedicinePage';
import { supplyForecast } from './supplyForecast';

const PHOTO_SIZE = 64;
const SMALLEST_FIGURE = 0.7;

interface SummaryPanelProps {
  view: MedicineView;
  isWholePacks: boolean;
  /** Absent for who may not change the stock. */
  onAdjust: AdjustStock | undefined;
}

/** What the medicine is, how much of it is left and for how long. */
export function SummaryPanel({ view, isWholePacks, onAdjust }: SummaryPanelProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { medicine, family, nameMode } = view;
  const strength = trimmed(medicine.strengthText);
  const manufacturer = trimmed(medicine.manufacturer);
  const ownerId = medicine.exclusiveToOwner ? getExclusiveOwnerId(medicine) : null;
  const owner = family.members.find(({ id }) => id === ownerId);
  return (
    <GlassSurface depth="panel" padding={spacing.lg} style={{ gap: spacing.md }} testID="medicine-summary">
      <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
        <Text style={[typography.labelLg, styles.rest, { color: colors.onSurfaceVariant }]}>
          {packHeader(medicine, locale)}
        </Text>
        <Badge {...detailStatus(view, locale)} />
      </View>
      <View style={[styles.line, { gap: spacing.md }]}>
        <MedicinePicture medicine={medicine} size={PHOTO_SIZE} />
        <View style={[styles.texts, { gap: spacing.sm }]}>
          <Text
            role="heading"
            aria-level={2}
            numberOfLines={2}
            style={[typography.headlineSm, { color: colors.onSurface }]}
          >
            {medicine.name}
          </Text>
          <View style={[styles.line, styles.wrapping, { gap: spacing.xs }]}>
            {strength !== '' && <Badge tone="primary" label={strength} />}
            {owner && (
              <Badge
                tone="primary"
                icon="sys-security"
                label={t('detail.exclusiveBadge', { name: formatMemberDisplayName(owner, nameMode, true) })}
              />
            )}
            {isWholePacks && <Badge icon="sched-repeat" label={t('detail.wholePacksBadge')} />}
            {manufacturer !== '' && (
              <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{manufacturer}</Text>
            )}
          </View>
        </View>
      </View>
      <Halves>
        <Remaining view={view} onAdjust={onAdjust} />
        <Forecast view={view} />
      </Halves>
    </GlassSurface>
  );
}

const COUNTED_IN_PIECES: ReadonlySet<DosageUnit> = new Set(['TABLET', 'CAPSULE', 'UNIT']);

function packHeader(medicine: CabinetMedicine, locale: LocaleCode): string {
  const form = getFormLabel(medicine.form, locale);
  const packSize = formatAmount(medicine.packSize, locale);
  return COUNTED_IN_PIECES.has(stockUnitOfMedicine(medicine))
    ? cabinetText('detail.packHeaderDiscrete', locale, { form, packSize })
    : cabinetText('detail.packHeaderVolume', locale, {
        form,
        packSize,
        unit: stockUnitLabel(medicine, locale),
      });
}

function detailStatus({ isExpired, isExpiring, stock }: MedicineFacts, locale: LocaleCode): BadgeProps {
  if (isExpired) {
    return { label: cabinetText('detail.status.expired', locale), tone: 'error', icon: 'status-overdue' };
  }
  if (isExpiring) {
    return {
      label: cabinetText('detail.status.expiringSoon', locale),
      tone: 'warning',
      icon: 'status-overdue',
    };
  }
  return stock.isLow
    ? { label: cabinetText('detail.status.lowStock', locale), tone: 'warning', icon: 'nav-medications' }
    : { label: cabinetText('detail.status.ok', locale), tone: 'success', icon: 'status-taken' };
}

function Remaining({ view: { medicine, stock }, onAdjust }: Pick<SummaryPanelProps, 'view' | 'onAdjust'>) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const value = `${formatAmount(stock.remainingUnits, locale)} ${stockUnitLabel(medicine, locale)}`;
  const box = [
    styles.box,
    { padding: spacing.md, borderRadius: radius.md, borderColor: colors.outlineVariant },
  ];
  const content = (
    <>
      <View style={[styles.line, { gap: spacing.xs }]}>
        <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
          {t('detail.remainingLabel')}
        </Text>
        {onAdjust && <DecorativeIcon name="sys-edit" size={14} color={colors.primary} appearance="glyph" />}
      </View>
      <FittedText
        testID="medicine-remaining"
        minimumScale={SMALLEST_FIGURE}
        style={[typography.titleLg, { color: colors.onSurface }]}
      >
        {value}
      </FittedText>
    </>
  );
  if (!onAdjust) return <View style={box}>{content}</View>;
  return (
    <PressArea aria-label={`${t('detail.adjustStockA11y')}: ${value}`} onPress={onAdjust} style={box}>
      {content}
      <Text style={[typography.labelMd, { color: colors.primary }]}>{t('detail.tapToAdjust')}</Text>
    </PressArea>
  );
}

function Forecast({ view }: Pick<SummaryPanelProps, 'view'>) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { value, tone, note } = supplyForecast(view, view.today, locale);
  return (
    <View
      style={[
        styles.box,
        { padding: spacing.md, borderRadius: radius.md, borderColor: colors.outlineVariant },
      ]}
    >
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
        {t('detail.forecastLabel')}
      </Text>
      <FittedText
        testID="medicine-forecast"
        minimumScale={SMALLEST_FIGURE}
        style={[typography.titleLg, { color: toneColor(tone, colors) }]}
      >
        {value}
      </FittedText>
      {note && (
        <Text
          style={[typography.labelMd, { color: tone === 'error' ? colors.error : colors.onSurfaceVariant }]}
        >
          {note}
        </Text>
      )}
    </View>
  );
}

export function toneColor(tone: 'error' | 'warning' | 'normal', colors: Palette): string {
  return tone === 'normal' ? colors.onSurface : colors[tone];
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  rest: { flexGrow: 1, flexShrink: 1 },
  texts: { flex: 1, minWidth: 0 },
  // Both are as high as the higher one.
  box: { flexGrow: 1, gap: 2, borderWidth: 1 },
});
