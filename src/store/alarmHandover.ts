import type { AppSnapshot } from '@/domain/records/snapshot';
import type { StoreServices } from './storeContext';
import type { StoreGet } from './storeState';

export function createAlarmHandover(_get: StoreGet, _services: StoreServices) {
  return (_snapshot: AppSnapshot): void => {};
}
