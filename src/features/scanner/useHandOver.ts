import { router, useNavigation } from 'expo-router';
import { pressOnce } from '@/components/presses/pressOnce';
import type { ParsedMedicineBarcode } from '@/domain/cabinet/codes';
import type { Scanner } from './createScanner';
import { handOverParams } from './handOver';
import type { ScanPrefill } from './scanPrefill';

const EDITOR = '/cabinet/[id]/edit';
const NEW_MEDICINE = 'new';

interface Destination {
  /** Set when the result belongs to a new course, which comes before everything else. */
  course: { memberId: string; visibility: string } | null;
  /** The medicine that was to be scanned anew. */
  updateId: string | undefined;
}

/**
 * Gives what opens the form that the result goes into.
 *
 * 1. The course wizard from which the scanner was opened gets the result, and keeps all that was chosen there.
 * 2. A medicine's editor from which the scanner was opened gets the result, and keeps the rest of what was typed
 *    there. Left beneath another editor, its old values would be ready to be saved again.
 * 3. The editor of any other stored medicine takes the scanner's place, too.
 * 4. A new medicine's editor lies above the scanner, for the next package.
 */
export function useHandOver(scanner: Scanner, { course, updateId }: Destination) {
  const navigation = useNavigation();

  function isOpenBelow(id: string): boolean {
    const { routes = [], index = 0 } = navigation.getState() ?? {};
    const { name, params } = routes[index - 1] ?? {};
    return name === EDITOR.slice(1) && params !== undefined && 'id' in params && params.id === id;
  }

  function openEditor(prefill: ScanPrefill, code: ParsedMedicineBarcode | null) {
    const id = updateId ?? NEW_MEDICINE;
    const isOpen = isOpenBelow(id);
    if (isOpen || updateId) {
      const params = { id, fromScan: '1', ...handOverParams(prefill, code, true) };
      if (isOpen) router.dismissTo({ pathname: EDITOR, params });
      else router.replace({ pathname: EDITOR, params });
    } else {
      router.push({ pathname: EDITOR, params: { id, ...handOverParams(prefill, code, false) } });
    }
  }

  return (prefill: ScanPrefill) =>
    pressOnce(() => {
      scanner.contribute(prefill);
      scanner.noteHandOver();
      const { parsed } = scanner.store.getState();
      if (course) {
        const params = { ...course, fromScan: '1', ...handOverParams(prefill, parsed, true) };
        router.dismissTo({ pathname: '/course/new', params });
      } else {
        openEditor(prefill, parsed);
      }
    });
}
