import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { FamilyActions } from './storeState';

export function createFamilyActions(_store: StoreContext): FamilyActions {
  return comingActions();
}
