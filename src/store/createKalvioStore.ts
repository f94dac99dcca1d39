import { create } from 'zustand';
import { createUpdateActions } from '@/updates/updateActions';
import { createCabinetAndCoursesActions } from './cabinet/cabinetAndCoursesActions';
import { createCareAndSettingsActions } from './family/careAndSettingsActions';
import { createFamilyActions } from './family/familyActions';
import { createSharingActions } from './family/sharingActions';
import { createInitialData } from './initialData';
import { createIntakeActions } from './intakes/intakeActions';
import { createInboxActions } from './reminders/inboxActions';
import { createPermissionsActions } from './reminders/permissionActions';
import { createPushTokenActions } from './reminders/pushTokenActions';
import { createRemindAgain } from './reminders/remindersAgain';
import { createProfileRefresh } from './session/profileRefresh';
import { createSecurityActions } from './session/securityActions';
import { createSignIn } from './session/signIn';
import { createSignOut } from './session/signOut';
import { createStartUp } from './session/startUp';
import { createStoreContext, type StoreServices } from './storeContext';
import type { StoreState } from './storeState';
import { createSyncActions } from './sync/syncActions';
import { createViewActions } from './viewActions';

export function createKalvioStore(services: StoreServices) {
  return create<StoreState>()((set, get, { subscribe }) => {
    const context = createStoreContext(set, get, subscribe, services);
    services.server.configureAuthInterceptor(context.authInterceptor);
    return {
      ...createInitialData(),
      ...createInboxActions(context),
      ...createPushTokenActions(context),
      ...createRemindAgain(context),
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
