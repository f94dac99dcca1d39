import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { IntakeActions } from './storeState';

export function createIntakeActions(_store: StoreContext): IntakeActions {
  return comingActions();
}
