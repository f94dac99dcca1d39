import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { PermissionActions } from './storeState';

export function createPermissionActions(_store: StoreContext): PermissionActions {
  return comingActions();
}
