import { Image, StyleSheet, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { OcrLookupResult } from '@/data/server/types';
import { Badge, Button, Card, MedicationFormTile, useTheme } from '@/design';
import { MedicineTexts } from './MedicineTexts';
import { toSafeMedicationForm } from './medicationForm';
import { readDetails } from './medicineDetails';
import { prefillFromPhoto, type ScanPrefill } from './scanPrefill';

const PICTURE_SIZE = 72;
const LONGEST_TITLE = 80;

interface OcrResultSectionProps {
  ocrResponse: OcrLookupResult | null;
  /** The photo that was sent. */
  ocrPreviewUri: string | null;
  ocrEngineLabel: string;
  onResetOcr: () => void;
  onOpenEditor: (prefill: ScanPrefill) => void;
}

/** What the server read on a photo of the box. */
export function OcrResultSection({
  ocrResponse,
  ocrPreviewUri,
  ocrEngineLabel,
  onResetOcr,
  onOpenEditor,
}: OcrResultSectionProps) {
  const { spacing, radius } = useTheme().theme;
  const { t, locale } = useAppTranslation('report');
  if (!ocrResponse) {
    return (
      <Card tone="low" style={[styles.line, { gap: spacing.md }]}>
        <DecorativeIcon name="auto_awesome" size={32} appearance="3d" />
        <MedicineTexts title={t('scanner.ocr.tipTitle')} details={t('scanner.ocr.tipBody')} />
      </Card>
    );
  }
  const { parsed, recognizedText } = ocrResponse;
  const readText = recognizedText?.replace(/\s+/g, ' ').slice(0, LONGEST_TITLE).trim();
  const look = parsed?.name
    ? ({ tone: 'success', icon: 'status-taken' } as const)
    : ({ tone: 'info', icon: 'auto_awesome' } as const);
  return (
    <Card tone="hero3d" style={{ gap: spacing.md }} testID="scanner-photo-result">
      <View style={[styles.header, { gap: spacing.sm }]}>
        {/* By itself a badge keeps to the top of its row. */}
        <View style={styles.badge}>
          <Badge {...look} label={t('scanner.ocr.recognizedBadge', { engine: ocrEngineLabel })} />
        </View>
        <Button variant="ghost" size="sm" label={t('scanner.ocr.retakeBtn')} onPress={onResetOcr} />
      </View>
      <View style={[styles.line, { gap: spacing.md }]}>
        {ocrPreviewUri ? (
          <Image
            source={{ uri: ocrPreviewUri }}
            aria-hidden
            resizeMode="cover"
            style={[styles.photo, { borderRadius: radius.sm }]}
          />
        ) : (
          <MedicationFormTile form={toSafeMedicationForm(parsed?.formType)} size={PICTURE_SIZE} />
        )}
        <MedicineTexts
          title={parsed?.name || readText || t('scanner.ocr.noTextDetected')}
          details={(parsed && readDetails(parsed, locale)) || t('scanner.ocr.pickMatchFallback')}
        />
      </View>
      {parsed?.name ? (
        <Button
          fullWidth
          icon="sys-confirm"
          label={t('scanner.barcode.addToCabinetBtn')}
          onPress={() => onOpenEditor(prefillFromPhoto(parsed))}
        />
      ) : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  badge: { flexShrink: 1 },
  photo: { width: PICTURE_SIZE, height: PICTURE_SIZE, flexShrink: 0 },
});
