import { usePathname } from 'expo-router';
import { StatusBar, StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { AmbientCanvas, Banner, KeyboardAwareFormScroll, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { BarcodeResultSection } from './BarcodeResultSection';
import { CatalogCandidatesList } from './CatalogCandidatesList';
import { CatalogManualSearchPanel } from './CatalogManualSearchPanel';
import { OFFLINE_MEDICINE_CATALOG_COUNT } from './catalogue/offlineCatalogue';
import { OcrAuthGateCard } from './OcrAuthGateCard';
import { OcrResultSection } from './OcrResultSection';
import { ocrEngineLabelKey } from './ocrEngine';
import { ScannerCameraViewport } from './ScannerCameraViewport';
import { ScannerHeader, WIDEST_COLUMN } from './ScannerHeader';
import { useHandOver } from './useHandOver';
import { useScanner } from './useScanner';

/** Lets the last button be scrolled clear of the feedback button. */
const SPACE_BELOW = 144;

type ScannerRouteParams = Partial<
  Record<'updateCabinetId' | 'returnToCourse' | 'memberId' | 'visibility', string>
>;

const openSignIn = () => openScreen('/(auth)/welcome');

/** Finds a medicine by its code, by a photo of its box or by name, and hands it to the cabinet or to a course. */
export function ScannerScreen() {
  const {
    updateCabinetId,
    returnToCourse,
    memberId = '',
    visibility = '',
  } = useRouteParams<keyof ScannerRouteParams>();
  const { isDark, spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const isInFront = usePathname() === '/scanner';
  const isSignedIn = useKalvioStore((state) => accessTokenOf(state) !== null);
  const updateTarget = useKalvioStore(({ snapshot }) =>
    snapshot.cabinetMedicines.find(({ id }) => id === updateCabinetId),
  );
  const { scanner, state } = useScanner(isInFront);
  const course = returnToCourse === '1' ? { memberId, visibility } : null;
  const openInCabinetEditor = useHandOver(scanner, { course, updateId: updateTarget?.id });

  const { activeKey, message, results } = state;
  const showsCamera = activeKey === 'barcode' || (activeKey === 'ocr' && isSignedIn);
  const candidates = (isOfflineResults: boolean) => (
    <CatalogCandidatesList
      results={results}
      isOfflineResults={isOfflineResults}
      onSelectCandidate={openInCabinetEditor}
    />
  );
  const hintAction = () => {
    if (state.signInSuggested) return { label: t('scanner.banner.signInAction'), act: openSignIn };
    if (activeKey === 'manual') return null;
    return { label: t('scanner.banner.searchByName'), act: () => scanner.switchMode('manual') };
  };
  const action = hintAction();

  return (
    <AmbientCanvas>
      <StatusBar barStyle={isDark ? 'light-content' : 'dark-content'} />
      <View style={styles.screen}>
        <ScannerHeader
          title={t(
            updateTarget ? 'scanner.title.update' : course ? 'scanner.title.course' : 'scanner.title.add',
          )}
          subtitle={updateTarget?.name ?? t(`scanner.subtitle.${activeKey}`)}
          mode={activeKey}
          onSelectMode={(mode) => scanner.switchMode(mode)}
          torch={showsCamera ? { isOn: state.torchOn, onPress: scanner.toggleTorch } : null}
        />
        <KeyboardAwareFormScroll
          extraBottomPadding={SPACE_BELOW}
          contentContainerStyle={[
            styles.column,
            { gap: spacing.lg, padding: spacing.lg, maxWidth: WIDEST_COLUMN + 2 * spacing.lg },
          ]}
        >
          {showsCamera && (
            <ScannerCameraViewport
              {...state}
              mode={activeKey === 'ocr' ? 'ocr' : 'barcode'}
              canUseLiveCamera={isInFront}
              cameraGranted={state.cameraPermission?.granted ?? false}
              cameraRef={scanner.cameraRef}
              onCameraReady={scanner.handleCameraReady}
              onCameraFailed={scanner.handleCameraFailed}
              onBarcodeScanned={scanner.handleBarcodeScanned}
              onRequestPermission={scanner.handleRequestCameraPermission}
              onOpenSettings={scanner.openSystemSettings}
              onCaptureOcrPhoto={scanner.handleCaptureOcrPhoto}
              onPickGalleryPhoto={scanner.handlePickOcrGalleryPhoto}
              onToggleManualCodeInput={scanner.toggleManualCodeInput}
              onChangeRawCode={scanner.changeRawCode}
              onRunCodeLookup={scanner.runCodeLookup}
            />
          )}
          {activeKey === 'ocr' && !isSignedIn && (
            <OcrAuthGateCard
              offlineCatalogCount={OFFLINE_MEDICINE_CATALOG_COUNT}
              onOpenSignIn={openSignIn}
              onSwitchToOfflineSearch={() => scanner.switchMode('manual')}
            />
          )}
          {message && (
            <Banner
              tone="warning"
              title={t('scanner.banner.hintTitle')}
              message={message}
              actionLabel={action?.label}
              onAction={action?.act}
            />
          )}
          {activeKey === 'barcode' && (
            <BarcodeResultSection
              parsed={state.parsed}
              lookupResult={state.lookupResult}
              barcodeNotFoundInCatalog={state.barcodeNotFoundInCatalog}
              isAuthenticated={isSignedIn}
              onOpenEditor={openInCabinetEditor}
              onResetBarcode={scanner.resetBarcodeScan}
              onSwitchMode={scanner.switchMode}
              onOpenSignIn={openSignIn}
            />
          )}
          {activeKey === 'ocr' && isSignedIn && (
            <>
              <OcrResultSection
                ocrResponse={state.ocrResponse}
                ocrPreviewUri={state.ocrPreviewUri}
                ocrEngineLabel={t(ocrEngineLabelKey(state.ocrResponse?.engine))}
                onResetOcr={scanner.resetOcrScan}
                onOpenEditor={openInCabinetEditor}
              />
              {candidates(false)}
            </>
          )}
          {activeKey === 'manual' && (
            <CatalogManualSearchPanel
              searchQuery={state.searchQuery}
              loading={state.loading}
              hasSearchedCatalog={state.hasSearchedCatalog}
              resultsCount={results.length}
              isOfflineMode={!isSignedIn}
              offlineCatalogCount={OFFLINE_MEDICINE_CATALOG_COUNT}
              usedOfflineFallback={state.usedOfflineFallback}
              resultsSlot={candidates(!isSignedIn || state.usedOfflineFallback)}
              onChangeQuery={scanner.handleSearchQueryChange}
              onClearQuery={scanner.clearSearch}
              onSearch={scanner.handleCatalogSearch}
              onOpenManualEditor={(name) => openInCabinetEditor({ name })}
              onOpenSignIn={openSignIn}
            />
          )}
        </KeyboardAwareFormScroll>
      </View>
    </AmbientCanvas>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', alignSelf: 'center' },
});
