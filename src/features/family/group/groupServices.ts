import { apiClient } from '@/data/server/apiClient';
import type { AccountServerClient } from '@/data/server/types';
import { share } from '@/platform/share';
import type { StoreGet } from '@/store/storeState';
import { useKalvioStore } from '@/store/useKalvioStore';

/** What the work on the server's family group needs; tests bring their own. */
export interface GroupServices {
  getState: StoreGet;
  server: Pick<
    AccountServerClient,
    | 'getFamilyOverview'
    | 'createFamilyInvite'
    | 'revokeFamilyInvite'
    | 'removeFamilyMember'
    | 'transferFamilyOrganizer'
    | 'uploadAvatar'
    | 'deleteAvatar'
  >;
  shareText: (text: string) => Promise<void>;
}

export const groupServices: GroupServices = {
  getState: useKalvioStore.getState,
  server: apiClient,
  shareText: share.text,
};
