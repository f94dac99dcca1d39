import { useLocalSearchParams } from 'expo-router';
import { MedicineEditor } from './editor/MedicineEditor';
import type { EditorRouteParams } from './editor/prefill';

export function CabinetEditScreen() {
  const params = useLocalSearchParams<EditorRouteParams>();
  return <MedicineEditor key={params.id} params={params} />;
}
