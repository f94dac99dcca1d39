import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, ConfirmDialog, SettingsGroup, SettingsRow } from '@/design';
import { IdentityCard } from './IdentityCard';
import { LabellingCard } from './LabellingCard';
import { StockCard } from './StockCard';
import { UsageCard } from './UsageCard';
import type { MedicineEditing } from './useMedicineEditor';

/** The whole form, down to the buttons that end it. */
export function EditFields(editing: MedicineEditing) {
  const { medicine, running, handleSave } = editing;
  const { t } = useAppTranslation('cabinet');
  return (
    <>
      <IdentityCard {...editing} />
      <StockCard {...editing} />
      <UsageCard {...editing} />
      <LabellingCard {...editing} />
      <Button
        fullWidth
        size="lg"
        label={t(medicine ? 'edit.saveChanges' : 'edit.addToCabinet')}
        loading={running === 'save'}
        disabled={running !== null}
        onPress={handleSave}
        testID="medicine-save"
      />
      {medicine && <DeleteButton {...editing} name={medicine.name} />}
    </>
  );
}

/** The way to the scanner, which fills the form. */
export function ScannerRow({ medicine, prefilledFromScan, openScanner }: MedicineEditing) {
  const { t } = useAppTranslation('cabinet');
  const prefilledTitle = medicine ? 'edit.scanner.updatedTitle' : 'edit.scanner.prefilledTitle';
  const actionTitle = medicine ? 'edit.scanner.updateActionTitle' : 'edit.scanner.fillActionTitle';
  return (
    <SettingsGroup>
      <SettingsRow
        isLast
        icon="sys-scan-code"
        iconTone={prefilledFromScan ? 'success' : 'primary'}
        title={t(prefilledFromScan ? prefilledTitle : actionTitle)}
        subtitle={t(prefilledFromScan ? 'edit.scanner.prefilledSubtitle' : 'edit.scanner.fillSubtitle')}
        rightValue={prefilledFromScan ? t('edit.scanner.retry') : undefined}
        rightValueTone="primary"
        onPress={openScanner}
        testID="medicine-scanner"
      />
    </SettingsGroup>
  );
}

function DeleteButton({ name, running, handleDelete }: MedicineEditing & { name: string }) {
  const { t } = useAppTranslation('cabinet');
  const [isAsking, setIsAsking] = useState(false);
  return (
    <>
      <Button
        fullWidth
        size="sm"
        variant="danger"
        icon="sys-delete"
        label={t('edit.deleteFromCabinet')}
        loading={running === 'delete'}
        disabled={running !== null}
        onPress={() => setIsAsking(true)}
        testID="medicine-delete"
      />
      <ConfirmDialog
        danger
        visible={isAsking}
        title={t('edit.deleteDialog.title')}
        message={t('edit.deleteDialog.message', { name })}
        confirmLabel={t('common.delete')}
        cancelLabel={t('common.cancel')}
        onCancel={() => setIsAsking(false)}
        onConfirm={() => {
          setIsAsking(false);
          handleDelete();
        }}
      />
    </>
  );
}
