import { create } from 'zustand';
import { createUpdateActions } from '@/updates/updateActions';
import { createCabinetAndCoursesActions } from './cabinetAndCoursesActions';
import { createCareAndSettingsActions } from './careAndSettingsActions';
import { createFamilyActions } from './familyActions';
import { createInboxActions } from './inboxActions';
import { createInitialData } from './initialData';
import { createIntakeActions } from './intakeActions';
import { createPermissionsActions } from './permissionActions';
import { createProfileRefresh } from './profileRefresh';
import { createPushTokenActions } from './pushTokenActions';
import { createSecurityActions } from './securityActions';
import { createSharingActions } from './sharingActions';
import { createSignIn } from './signIn';
import { createSignOut } from './signOut';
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
      ...createIntakeActions(context),
      ...createCabinetAndCoursesActions(context),
      ...createFamilyActions(context),
      ...createCareAndSettingsActions(context),
    };
  });
}
