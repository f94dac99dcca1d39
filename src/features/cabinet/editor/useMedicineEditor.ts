import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { logger } from '@/core/logger';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { openScreen } from '@/shell/navigation/openScreen';
import { accountKeyFor } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { useLeaveForCabinet } from '../useLeaveForCabinet';
import { type EditorFamily, mayEditMedicine } from './editorFamily';
import type { EditorForm } from './editorForm';
import { findFault } from './findFault';
import { type EditorRouteParams, readPrefill } from './prefill';
import { createRestocker } from './restock';
import { createMedicineSaver, findMedicine } from './saveMedicine';
import { seedForm, withCurrentStock, withScan } from './seedForm';

const { getState } = useKalvioStore;

/** Changing one of these answers what the error was about. */
const ANSWERS: readonly (keyof EditorForm)[] = [
  'name',
  'expiryDateIso',
  'restockExpiryIso',
  'openedDateIso',
  'chosenOwnerId',
  'activePackRemainingText',
  'packSizeText',
  'remainingText',
];

/** One medicine's form while its screen is open, and what its buttons do. Nothing is kept before one is pressed. */
export function useMedicineEditor(params: EditorRouteParams) {
  const navigation = useNavigation();
  const leave = useLeaveForCabinet();
  const family = useEditorFamily();
  const stored = useKalvioStore(({ snapshot }) =>
    snapshot.cabinetMedicines.find(({ id }) => id === params.id),
  );
  // It is out of the cabinet before the screen has closed.
  const [deleted, setDeleted] = useState<CabinetMedicine>();
  const medicine = stored ?? deleted;

  const prefill = readPrefill(params);
  const scan = params.fromScan === '1' ? JSON.stringify(prefill) : '';
  const [form, setForm] = useState(() => seedForm(medicine, prefill, params.mode));
  const [seededFrom, setSeededFrom] = useState(medicine?.id);
  const [appliedScan, setAppliedScan] = useState('');
  const [formErrorMessage, setFormErrorMessage] = useState<TextKey<'cabinet'> | null>(null);
  const [errorCount, setErrorCount] = useState(0);
  const [hasFailed, setHasFailed] = useState(false);
  const { running, run } = useSingleFlight<'save' | 'delete'>();
  const [saveMedicine] = useState(() => createMedicineSaver({ getState, server: kalvioApi }));
  const [restock] = useState(() => createRestocker(getState));

  const corrected = correctForm();
  if (corrected !== form) setForm(corrected);

  /** What has come from outside since the form was last drawn: the medicine itself, a scan, its stock. */
  function correctForm(): EditorForm {
    let next = form;
    if (medicine && !seededFrom) {
      setSeededFrom(medicine.id);
      next = seedForm(medicine, prefill, params.mode);
    }
    if (scan !== appliedScan) {
      setAppliedScan(scan);
      if (scan) next = withScan(next, prefill, !medicine);
    }
    return medicine ? withCurrentStock(next, medicine) : next;
  }

  function showError(message: TextKey<'cabinet'>) {
    setFormErrorMessage(message);
    setErrorCount((count) => count + 1);
  }

  function change(changes: Partial<EditorForm>) {
    setForm((present) => ({ ...present, ...changes }));
    if (ANSWERS.some((name) => name in changes)) setFormErrorMessage(null);
  }

  const isRestocking = medicine !== undefined && form.editorMode === 'replenish';

  async function save() {
    const account = accountKeyFor(getState());
    const saved = isRestocking ? await restock(form, medicine.id) : await saveMedicine(form, params.id);
    if (!saved || accountKeyFor(getState()) !== account) return;
    if (saved.toast) getState().showToast(tCore(saved.toast, { ns: 'cabinet' }));
    leave();
  }

  async function remove(medicine: CabinetMedicine) {
    setDeleted(medicine);
    await getState().deleteCabinetMedicine(medicine.id);
    const isRefused = findMedicine(getState, medicine.id) !== undefined;
    // Beneath may lie the page of the medicine that is gone.
    if (!isRefused && navigation.isFocused()) router.dismissTo('/(tabs)/cabinet');
  }

  function start(name: 'save' | 'delete', task: () => Promise<void>) {
    // While the screen closes, its buttons can still be pressed.
    if (!navigation.isFocused()) return;
    setHasFailed(false);
    run(name, task).catch((error: unknown) => {
      logger.warn('Cabinet', String(error));
      setHasFailed(true);
      setErrorCount((count) => count + 1);
    });
  }

  return {
    medicine,
    family,
    form,
    change,
    formErrorMessage,
    setFormErrorMessage,
    showError,
    errorCount,
    hasFailed,
    running,
    canEditThis: mayEditMedicine(medicine, family),
    isRestocking,
    prefilledFromScan: scan !== '' || prefill.name !== '' || prefill.gtin.trim() !== '',
    openScanner() {
      openScreen(medicine ? { pathname: '/scanner', params: { updateCabinetId: medicine.id } } : '/scanner');
    },
    handleSave() {
      const fault = findFault(form, medicine, family);
      if (fault) showError(fault);
      else start('save', save);
    },
    handleDelete() {
      if (medicine) start('delete', () => remove(medicine));
    },
  };
}

export type MedicineEditing = ReturnType<typeof useMedicineEditor>;

function useEditorFamily(): EditorFamily {
  const members = useKalvioStore((state) => state.snapshot.members);
  const familySettings = useKalvioStore((state) => state.snapshot.familySettings);
  const { viewer } = useViewer();
  return { viewer, members, familySettings };
}
