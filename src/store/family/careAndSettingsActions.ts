import type { StoreContext } from '../storeContext';
import type { CareActions, SettingsActions } from '../storeState';
import { createCareActions } from './careActions';
import { createSettingsActions } from './settingsActions';

/** Care events and weights, and how the family wants the app to be. */
export function createCareAndSettingsActions(store: StoreContext): CareActions & SettingsActions {
  return { ...createCareActions(store), ...createSettingsActions(store) };
}
