import { StyleSheet, Text, View } from 'react-native';
import { formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, useTheme } from '@/design';
import type { ParsedMedicineBarcode } from '@/domain/cabinet/codes';
import { BarcodeActions, type BarcodeActionsProps } from './BarcodeActions';
import { ButtonRow } from './ButtonRow';
import { CatalogPicture } from './CatalogPicture';
import { FactTiles } from './FactTiles';
import { MedicineTexts } from './MedicineTexts';
import { medicineDetails } from './medicineDetails';
import { nameOf } from './scanPrefill';

const PICTURE_SIZE = 64;

interface BarcodeResultSectionProps extends Omit<BarcodeActionsProps, 'parsed'> {
  parsed: ParsedMedicineBarcode | null;
}

/** What the last code said, and what the catalogue knows of it. */
export function BarcodeResultSection({ parsed, ...rest }: BarcodeResultSectionProps) {
  return parsed ? <ScannedCode parsed={parsed} {...rest} /> : <OtherWays {...rest} />;
}

function OtherWays({ onSwitchMode }: Pick<BarcodeActionsProps, 'onSwitchMode'>) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  return (
    <Card tone="low" style={{ gap: spacing.md }}>
      <Text style={[typography.titleSm, { color: colors.onSurface }]}>
        {t('scanner.barcode.noBarcodeHint')}
      </Text>
      <ButtonRow
        buttons={[
          {
            variant: 'tonal',
            icon: 'sys-camera',
            label: t('scanner.barcode.byPhotoBtn'),
            onPress: () => onSwitchMode('ocr'),
          },
          {
            variant: 'tonal',
            icon: 'sys-search',
            label: t('scanner.barcode.byNameBtn'),
            onPress: () => onSwitchMode('manual'),
          },
        ]}
      />
    </Card>
  );
}

function ScannedCode(props: BarcodeActionsProps) {
  const { parsed, lookupResult, isAuthenticated } = props;
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('report');
  const composition = lookupResult?.composition || lookupResult?.inn;
  return (
    <Card tone="hero3d" style={{ gap: spacing.md }} testID="scanner-code-result">
      <View style={[styles.line, { gap: spacing.sm }]}>
        {lookupResult ? (
          <Badge tone="success" icon="status-taken" label={t('scanner.barcode.foundBadge')} />
        ) : isAuthenticated ? (
          <Badge tone="warning" icon="status-attention" label={t('scanner.barcode.notInCatalogBadge')} />
        ) : (
          <Badge tone="info" icon="status-taken" label={t('scanner.barcode.localReadBadge')} />
        )}
        {parsed.gtin && (
          <Text style={[typography.monoMd, { color: colors.onSurfaceVariant }]}>{parsed.gtin}</Text>
        )}
      </View>
      <View style={[styles.package, { gap: spacing.md }]}>
        <CatalogPicture photoUrl={lookupResult?.photoUrl} form={lookupResult?.formType} size={PICTURE_SIZE} />
        {lookupResult ? (
          <MedicineTexts
            title={nameOf(lookupResult) || t('scanner.barcode.unknownPackage')}
            dosage={lookupResult.dosageText}
            composition={composition && t('scanner.barcode.compositionPrefix', { composition })}
            details={medicineDetails(lookupResult, locale)}
          />
        ) : isAuthenticated ? (
          <MedicineTexts
            title={t('scanner.barcode.unknownPackage')}
            details={t('scanner.barcode.notFoundHelper')}
          />
        ) : (
          <MedicineTexts
            title={t('scanner.barcode.localReadTitle')}
            details={t('scanner.barcode.localReadHelper')}
          />
        )}
      </View>
      <FactTiles
        facts={[
          {
            label: t('scanner.barcode.expiryLabel'),
            value: parsed.expiryDateIso && formatFullDateLocalized(parsed.expiryDateIso, locale),
          },
          { label: t('scanner.barcode.batchLabel'), value: parsed.batchNumber, isCode: true },
          {
            label: t('scanner.barcode.packSizeLabel'),
            value: lookupResult?.packSize
              ? t('scanner.barcode.packUnits', { count: lookupResult.packSize })
              : null,
          },
        ]}
      />
      <BarcodeActions {...props} />
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  package: { flexDirection: 'row', alignItems: 'flex-start' },
});
