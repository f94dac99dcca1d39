import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { MedicineEditor } from './editor/MedicineEditor';
import type { EditorRouteParams } from './editor/prefill';

export function CabinetEditScreen() {
  const params = useRouteParams<keyof EditorRouteParams>();
  return <MedicineEditor key={params.id} params={params} />;
}
