import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { CareActions } from './storeState';

export function createCareActions(_store: StoreContext): CareActions {
  return comingActions();
}
