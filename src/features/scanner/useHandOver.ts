import { router, useNavigation } from 'expo-router';
import { pressOnce } from '@/components/presses/pressOnce';
import type { Scanner } from './createScanner';
import { handOverParams } from './handOver';
import type { ScanPrefill } from './scanPrefill';

const EDITOR = '/cabinet/[id]/edit';

interface Destination {
  /** Set when the result belongs to a new course, which comes before everything else. */
  course: { memberId: string } | null;
  /** The medicine that was to be scanned anew. */
  updateId: string | undefined;
}

/**
 * Gives what opens the form that the result goes into. A medicine's editor from which the scanner was opened must not
 * stay beneath another one: its old values would be ready to be saved again.
 *
 * 1. The course wizard takes the scanner's place.
 * 2. So does the editor of a stored medicine, unless it lies right below: then it gets the result, and keeps the rest
 *    of what was typed there.
 * 3. A new medicine's editor lies above the scanner, for the next package. If the scanner was opened from such an
 *    editor, a new one takes the place of both: only a new one counts the scanned pack as its stock.
 */
export function useHandOver(scanner: Scanner, { course, updateId }: Destination) {
  const navigation = useNavigation();

  function editorBelow(id: string): boolean {
    const { routes = [], index = 0 } = navigation.getState() ?? {};
    const { name, params } = routes[index - 1] ?? {};
    return name === EDITOR.slice(1) && params !== undefined && 'id' in params && params.id === id;
  }

  return (prefill: ScanPrefill) =>
    pressOnce(() => {
      scanner.contribute(prefill);
      const { parsed } = scanner.store.getState();
      if (course) {
        const params = { ...course, fromScan: '1', ...handOverParams(prefill, parsed, false) };
        router.replace({ pathname: '/course/new', params });
      } else if (updateId) {
        const params = { id: updateId, fromScan: '1', ...handOverParams(prefill, parsed, true) };
        if (editorBelow(updateId)) router.dismissTo({ pathname: EDITOR, params });
        else router.replace({ pathname: EDITOR, params });
      } else {
        const editor = {
          pathname: EDITOR,
          params: { id: 'new', ...handOverParams(prefill, parsed, false) },
        } as const;
        if (editorBelow('new')) {
          router.back();
          router.replace(editor);
        } else {
          router.push(editor);
        }
      }
    });
}
