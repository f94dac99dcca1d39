import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { SessionActions } from './storeState';

export function createSessionActions(_store: StoreContext): SessionActions {
  return comingActions();
}
