import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { ShoppingActions } from './storeState';

export function createShoppingActions(_store: StoreContext): ShoppingActions {
  return comingActions();
}
