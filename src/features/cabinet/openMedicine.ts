import { openScreen } from '@/shell/navigation/openScreen';

export function openMedicine(id: string): void {
  openScreen({ pathname: '/cabinet/[id]', params: { id } });
}

export function openMedicineEditor(id: string, mode?: 'replenish'): void {
  openScreen({ pathname: '/cabinet/[id]/edit', params: mode ? { id, mode } : { id } });
}

export function openNewMedicine(): void {
  openMedicineEditor('new');
}
