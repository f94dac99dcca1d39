import { type Ref, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { CatalogMedicine } from '@/data/server/types';
import { GlassSurface, useTheme } from '@/design';
import type { ParsedMedicineBarcode } from '@/domain/cabinet/codes';
import { LiveCamera } from '@/platform/camera';
import type { BarcodeType, CameraHandle, ScannedBarcode } from '@/platform/camera/types';
import { CameraPermissionCard, type CameraPermissionCardProps } from './CameraPermissionCard';
import { CAMERA_COLORS } from './cameraColors';
import { PhotoButtons, type PhotoButtonsProps } from './PhotoButtons';
import { ScanFrameGuide } from './ScanFrameGuide';
import { TypedCode, type TypedCodeProps } from './TypedCode';

const CODES_ON_PACKAGES: readonly BarcodeType[] = ['datamatrix', 'ean13', 'ean8', 'code128', 'qr'];

interface LivePictureProps {
  mode: 'barcode' | 'ocr';
  cameraRef: Ref<CameraHandle>;
  torchOn: boolean;
  pictureSize?: string;
  /** The server looks for a code or a name. */
  loading: boolean;
  /** A photo is taken or read. */
  ocrBusy: boolean;
  parsed: ParsedMedicineBarcode | null;
  lookupResult: CatalogMedicine | null;
  onCameraReady: () => void;
  onCameraFailed: () => void;
  onBarcodeScanned: (barcode: ScannedBarcode) => void;
}

interface ScannerCameraViewportProps
  extends LivePictureProps,
    CameraPermissionCardProps,
    PhotoButtonsProps,
    Omit<TypedCodeProps, 'isCodeRead'> {
  /** The camera is let go of while another screen lies in front. */
  canUseLiveCamera: boolean;
  cameraGranted: boolean;
}

/** The camera for codes or for photos of the box, and what can be done instead of holding a package into it. */
export function ScannerCameraViewport(props: ScannerCameraViewportProps) {
  const { mode, canUseLiveCamera, cameraGranted, parsed } = props;
  const { spacing } = useTheme().theme;
  return (
    <GlassSurface depth="hero3d" padding={10} style={{ gap: spacing.md }}>
      {canUseLiveCamera && cameraGranted ? <LivePicture {...props} /> : <CameraPermissionCard {...props} />}
      {mode === 'ocr' ? <PhotoButtons {...props} /> : <TypedCode {...props} isCodeRead={parsed !== null} />}
    </GlassSurface>
  );
}

function LivePicture(props: LivePictureProps) {
  const { mode, cameraRef, torchOn, pictureSize, loading, ocrBusy, lookupResult } = props;
  const { radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const isBusy = loading || ocrBusy;
  /** Until then the browser may still be asking for the camera. */
  const [isRunning, setIsRunning] = useState(false);
  const handleReady = () => {
    setIsRunning(true);
    props.onCameraReady();
  };
  return (
    <View style={[styles.box, { height: mode === 'barcode' ? 256 : 276, borderRadius: radius.md }]}>
      <LiveCamera
        ref={cameraRef}
        style={StyleSheet.absoluteFill}
        torchOn={torchOn}
        pictureSize={pictureSize}
        barcodeTypes={mode === 'barcode' ? CODES_ON_PACKAGES : undefined}
        onReady={handleReady}
        onFailed={props.onCameraFailed}
        onBarcodeScanned={props.onBarcodeScanned}
      />
      <ScanFrameGuide
        mode={mode}
        active={isRunning && !isBusy}
        recognized={lookupResult !== null}
        caption={t(mode === 'barcode' ? 'scanner.viewport.guideBarcode' : 'scanner.viewport.guideOcr')}
      />
      {isRunning && <StatusPill {...props} />}
      {isBusy && (
        <View role="status" style={[styles.busy, { gap: spacing.md, padding: spacing.lg }]}>
          <ActivityIndicator aria-hidden size="large" color={CAMERA_COLORS.ready} />
          <Text style={[typography.titleSm, styles.onCamera]}>
            {t(ocrBusy ? 'scanner.viewport.busyOcr' : 'scanner.viewport.busyCatalog')}
          </Text>
        </View>
      )}
    </View>
  );
}

function StatusPill({ mode, loading, ocrBusy, parsed, lookupResult }: LivePictureProps) {
  const { typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const dot = loading || ocrBusy ? 'busy' : lookupResult ? 'found' : 'ready';
  const text = () => {
    if (loading) return t('scanner.viewport.statusSearching');
    if (ocrBusy) return t('scanner.viewport.statusReading');
    if (mode === 'ocr') return t('scanner.viewport.statusReady');
    if (lookupResult) return t('scanner.viewport.statusFound');
    return t(parsed?.gtin ? 'scanner.viewport.statusScanned' : 'scanner.viewport.statusAutoScan');
  };
  return (
    <View style={styles.top}>
      <View style={[styles.pill, { borderColor: lookupResult ? FOUND_RIM : QUIET_RIM }]}>
        <View style={[styles.dot, { backgroundColor: CAMERA_COLORS[dot] }]} />
        <Text numberOfLines={1} style={[typography.labelMd, styles.onCamera]}>
          {text()}
        </Text>
      </View>
    </View>
  );
}

const FOUND_RIM = 'rgba(92, 230, 160, 0.6)';
const QUIET_RIM = 'rgba(255, 255, 255, 0.18)';

const styles = StyleSheet.create({
  box: { width: '100%', overflow: 'hidden', backgroundColor: CAMERA_COLORS.backdrop },
  top: { position: 'absolute', top: 10, left: 10, right: 10, alignItems: 'center', pointerEvents: 'none' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: '100%',
    gap: 7,
    paddingHorizontal: 12,
    paddingVertical: 5,
    borderWidth: 1,
    borderRadius: 999,
    backgroundColor: CAMERA_COLORS.shade,
  },
  dot: { width: 8, height: 8, borderRadius: 4 },
  busy: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: CAMERA_COLORS.shade,
  },
  onCamera: { color: '#FFFFFF', flexShrink: 1, textAlign: 'center' },
});
