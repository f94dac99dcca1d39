import { create } from 'zustand';
import { createUpdateActions } from '@/updates/updateActions';
import { createAsNeededActions } from './asNeededActions';
import { createCabinetActions } from './cabinetActions';
import { createCareActions } from './careActions';
import { createCourseActions } from './courseActions';
import { createFamilyActions } from './familyActions';
import { createInboxActions } from './inboxActions';
import { createInitialData } from './initialData';
import { createIntakeActions } from './intakeActions';
import { createPermissionsActions } from './permissionActions';
import { createProfileRefresh } from './profileRefresh';
import { createPushTokenActions } from './pushTokenActions';
import { createSecurityActions } from './securityActions';
import { createSettingsActions } from './settingsActions';
import { createSharingActions } from './sharingActions';
import { createShoppingActions } from './shoppingActions';
import { createSignIn } from './signIn';
import { createSignOut } from './signOut';
import { createSlotWindowActions } from './slotWindowActions';
import { createStartUp } from './startUp';
import { createStoreContext, type StoreServices } from './storeContext';
import type { StoreState } from './storeState';
import { createSyncActions } from './syncActions';
import { createViewActions } from './viewActions';

export function createKalvioStore(services: StoreServices) {
  return create<StoreState>()((set, get, { subscribe }) => {
    const context = createStoreContext(set, get, subscribe, services);
    services.server.configureAuthInterceptor(context.authInterceptor);
    return {
      ...createInitialData(),
      ...createInboxActions(context),
      ...createPushTokenActions(context),
      ...createSecurityActions(context),
      ...createPermissionsActions(context),
      ...createViewActions(context),
      ...createSharingActions(context),
      ...createUpdateActions(set, get),
      ...createStartUp(context),
      ...createSignIn(context),
      ...createProfileRefresh(context),
      ...createSignOut(context),
      ...createSyncActions(context),
      ...createSlotWindowActions(context),
      ...createIntakeActions(context),
      ...createAsNeededActions(context),
      ...createCourseActions(context),
      ...createCabinetActions(context),
      ...createShoppingActions(context),
      ...createFamilyActions(context),
      ...createCareActions(context),
      ...createSettingsActions(context),
    };
  });
}
