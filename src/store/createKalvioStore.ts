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
import { createPermissionActions } from './permissionActions';
import { createSecurityActions } from './securityActions';
import { createSessionActions } from './sessionActions';
import { createSettingsActions } from './settingsActions';
import { createSharingActions } from './sharingActions';
import { createShoppingActions } from './shoppingActions';
import { createSlotWindowActions } from './slotWindowActions';
import { createStoreContext, type StoreServices } from './storeContext';
import type { StoreState } from './storeState';
import { createViewActions } from './viewActions';

export function createKalvioStore(services: StoreServices) {
  return create<StoreState>()((set, get) => {
    const context = createStoreContext(set, get, services);
    return {
      ...createInitialData(),
      ...createInboxActions(context),
      ...createSecurityActions(context),
      ...createPermissionActions(context),
      ...createViewActions(context),
      ...createSharingActions(context),
      ...createUpdateActions(set, get),
      ...createSessionActions(context),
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
