import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { SettingsActions } from './storeState';

export function createSettingsActions(_store: StoreContext): SettingsActions {
  return comingActions();
}
