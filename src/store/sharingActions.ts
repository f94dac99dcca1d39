import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { SharingActions } from './storeState';

export function createSharingActions(_store: StoreContext): SharingActions {
  return comingActions();
}
