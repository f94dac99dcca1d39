import { comingActions } from './comingActions';
import type { StoreContext } from './storeContext';
import type { InboxActions } from './storeState';

export function createInboxActions(_store: StoreContext): InboxActions {
  return comingActions();
}
