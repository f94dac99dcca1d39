import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { CabinetActions } from './storeState';

export function createCabinetActions(_store: StoreContext): CabinetActions {
  return comingActions();
}
