import { router } from 'expo-router';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useRoomBetweenBars } from '@/components/layout/useRoomBetweenBars';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, IconButton, ScreenHeader, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { handleExportCsv, handleExportPdf, handleShareText } from './doctorReport/reportExports';
import { ExportBar, ExportButtons } from './doctorReport/screen/ExportButtons';
import { ReportControls } from './doctorReport/screen/ReportControls';
import { ReportPreview } from './doctorReport/screen/ReportPreview';
import { FoldedSectionChoice, SectionChoice } from './doctorReport/screen/SectionChoice';
import { TitledPart } from './doctorReport/screen/TitledPart';
import { useDoctorReport } from './doctorReport/screen/useDoctorReport';

const WIDE = 960;
/** Keeps the end of the report clear of the feedback button. */
const SPACE_BELOW = 88;

/** Puts together for a doctor or a vet what a member of the family has taken. */
export function DoctorReportScreen() {
  const { componentSizes, spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const { top } = useSafeAreaInsets();
  const isWide = useWindowDimensions().width >= WIDE;
  const hasRoom = useRoomBetweenBars();
  const view = useDoctorReport();
  const { report, sections } = view;
  const exporting = (hand: typeof handleExportPdf) => () => {
    if (report) void hand(report, sections);
  };
  const exports = {
    onExportPdf: exporting(handleExportPdf),
    onExportCsv: exporting(handleExportCsv),
    onShareText: exporting(handleShareText),
  };
  const content = {
    gap: spacing.lg,
    padding: spacing.lg,
    paddingBottom: isWide || hasRoom ? SPACE_BELOW : 0,
  };
  return (
    <View style={[styles.screen, { paddingTop: top }]}>
      <ScreenHeader
        title={t('doctor.screen.title')}
        onBack={() => safeGoBack(router, '/(tabs)/family')}
        rightAction={
          <IconButton
            icon="sys-share"
            accessibilityLabel={t('doctor.screen.shareA11y')}
            onPress={exports.onShareText}
          />
        }
      />
      {isWide ? (
        <View style={[styles.columns, { maxWidth: componentSizes.maxContentWidth }]}>
          <View style={styles.controls}>
            <ScrollView contentContainerStyle={content}>
              <ReportControls view={view} />
              <Card style={{ gap: spacing.md }}>
                <TitledPart title={t('doctor.screen.sectionsTitle')}>
                  <SectionChoice view={view} />
                </TitledPart>
                <ExportButtons {...exports} />
              </Card>
            </ScrollView>
          </View>
          <View style={styles.preview}>
            <ScrollView contentContainerStyle={content}>
              <ReportPreview view={view} />
            </ScrollView>
          </View>
        </View>
      ) : (
        <>
          <ScrollView style={styles.screen} contentContainerStyle={[styles.column, content]}>
            <ReportControls view={view} />
            <FoldedSectionChoice view={view} />
            <ReportPreview view={view} />
            {!hasRoom && <ExportBar {...exports} />}
          </ScrollView>
          {hasRoom && <ExportBar {...exports} />}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', maxWidth: 720, alignSelf: 'center' },
  columns: { flex: 1, flexDirection: 'row', width: '100%', alignSelf: 'center' },
  controls: { flex: 4, minWidth: 0 },
  preview: { flex: 8, minWidth: 0 },
});
