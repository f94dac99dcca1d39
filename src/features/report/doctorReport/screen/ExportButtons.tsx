import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, GlassSurface, useBreakpoint, useTheme } from '@/design';

/** On windows wider than a phone's, the feedback button floats in the lower left corner. */
const FEEDBACK_SPACE = 80;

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
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const { isCompact } = useBreakpoint();
  const { bottom } = useSafeAreaInsets();
  return (
    <GlassSurface
      depth="panel"
      bordered={false}
      highlightTop={false}
      borderRadius={0}
      style={[
        styles.line,
        styles.bar,
        {
          gap: spacing.sm,
          paddingTop: spacing.md,
          paddingHorizontal: isCompact ? spacing.lg : FEEDBACK_SPACE,
          paddingBottom: Math.max(bottom, spacing.md),
          borderTopColor: colors.glass.rimBorder,
        },
      ]}
    >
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
    </GlassSurface>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row' },
  rest: { flex: 1 },
  bar: { borderTopWidth: 1 },
});
