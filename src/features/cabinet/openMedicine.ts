import { type Href, router } from 'expo-router';
import { once } from '@/features/today/pressGuard';

/** Opens a screen above this one; a double press opens it once. */
export const openScreen = once((href: Href) => router.push(href));

export function openMedicine(id: string): void {
  openScreen({ pathname: '/cabinet/[id]', params: { id } });
}

export function openMedicineEditor(id: string, mode?: 'replenish'): void {
  openScreen({ pathname: '/cabinet/[id]/edit', params: mode ? { id, mode } : { id } });
}

export function openNewMedicine(): void {
  openMedicineEditor('new');
}
