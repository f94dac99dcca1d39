import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { SecurityActions } from './storeState';

export function createSecurityActions(_store: StoreContext): SecurityActions {
  return comingActions();
}
