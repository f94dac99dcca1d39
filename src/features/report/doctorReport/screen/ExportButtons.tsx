import { StyleSheet, View } from 'react-native';
import { ActionBar } from '@/components/layout/ActionBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';

export interface ExportButtonsProps {
  onExportPdf: () => void;
  onExportCsv: () => void;
  onShareText: () => void;
}

export function ExportButtons({ onExportPdf, onExportCsv, onShareText }: ExportButtonsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  return (
    <View style={{ gap: spacing.sm }}>
      <Button
        fullWidth
        icon="sys-report"
        label={t('doctor.screen.downloadPdfBtn')}
        onPress={onExportPdf}
        testID="report-export-pdf-btn"
      />
      <View style={[styles.line, { gap: spacing.sm }]}>
        <Button
          variant="outline"
          label={t('doctor.screen.csvShort')}
          onPress={onExportCsv}
          style={styles.rest}
          testID="report-export-csv-btn"
        />
        <Button
          variant="outline"
          label={t('doctor.screen.textShort')}
          onPress={onShareText}
          style={styles.rest}
        />
      </View>
    </View>
  );
}

/** The same buttons for a phone, where they stay at hand below the report. */
export function ExportBar({ onExportPdf, onExportCsv, onShareText }: ExportButtonsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  return (
    <ActionBar leastSpaceBelow={spacing.md} style={[styles.line, { gap: spacing.sm }]}>
      <Button
        icon="sys-report"
        label={t('doctor.screen.pdfShort')}
        onPress={onExportPdf}
        style={styles.rest}
        testID="report-export-pdf-btn"
      />
      <Button
        variant="tonal"
        label={t('doctor.screen.csvShort')}
        onPress={onExportCsv}
        testID="report-export-csv-btn"
      />
      <Button variant="tonal" label={t('doctor.screen.textShort')} onPress={onShareText} />
    </ActionBar>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap' },
  rest: restOfRow(100),
});
