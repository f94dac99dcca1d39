import { useAppTranslation } from '@/core/useAppTranslation';
import type { CatalogMedicine } from '@/data/server/types';
import { Button } from '@/design';
import type { ParsedMedicineBarcode } from '@/domain/cabinet/codes';
import { ButtonRow } from './ButtonRow';
import type { ScannerMode } from './scannerState';
import { prefillFromCode, prefillFromMedicine, type ScanPrefill } from './scanPrefill';

export interface BarcodeActionsProps {
  parsed: ParsedMedicineBarcode;
  lookupResult: CatalogMedicine | null;
  barcodeNotFoundInCatalog: boolean;
  isAuthenticated: boolean;
  onOpenEditor: (prefill: ScanPrefill) => void;
  onResetBarcode: () => void;
  /** `keepParse` leaves the code that was read. */
  onSwitchMode: (mode: ScannerMode, keepParse?: boolean) => void;
  onOpenSignIn: () => void;
}

/** What can be done with a scanned code. Nothing yet while the server looks for it. */
export function BarcodeActions({
  parsed,
  lookupResult,
  barcodeNotFoundInCatalog,
  isAuthenticated,
  onOpenEditor,
  onResetBarcode,
  onSwitchMode,
  onOpenSignIn,
}: BarcodeActionsProps) {
  const { t } = useAppTranslation('report');
  const enterManually = {
    icon: 'sys-edit',
    label: t('scanner.barcode.enterManuallyBtn'),
    onPress: () => onOpenEditor(prefillFromCode(parsed)),
  };
  const scanAnother = (
    <Button
      variant="ghost"
      size="sm"
      fullWidth
      label={t('scanner.barcode.scanAnotherBtn')}
      onPress={onResetBarcode}
    />
  );

  if (lookupResult) {
    return (
      <>
        <Button
          size="lg"
          fullWidth
          icon="sys-confirm"
          label={t('scanner.barcode.addToCabinetBtn')}
          onPress={() => onOpenEditor({ ...prefillFromMedicine(lookupResult), ...prefillFromCode(parsed) })}
        />
        {scanAnother}
      </>
    );
  }
  if (!isAuthenticated) {
    return (
      <>
        <Button fullWidth {...enterManually} />
        <ButtonRow
          buttons={[
            {
              variant: 'tonal',
              icon: 'sys-search',
              label: t('scanner.barcode.searchOfflineBtn'),
              onPress: () => onSwitchMode('manual', true),
            },
            {
              variant: 'outline',
              label: t('scanner.barcode.signInForAutoLookupBtn'),
              onPress: onOpenSignIn,
            },
          ]}
        />
        {scanAnother}
      </>
    );
  }
  if (!barcodeNotFoundInCatalog) return null;
  return (
    <>
      <Button
        fullWidth
        icon="sys-camera"
        label={t('scanner.barcode.photoBoxNameBtn')}
        onPress={() => onSwitchMode('ocr', true)}
      />
      <ButtonRow
        buttons={[
          { variant: 'tonal', ...enterManually },
          { variant: 'outline', label: t('scanner.barcode.rescanBtn'), onPress: onResetBarcode },
        ]}
      />
    </>
  );
}
