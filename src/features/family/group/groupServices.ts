import { type KalvioApiClient, kalvioApi } from '@/data/server/kalvioApi';
import { share } from '@/platform/share';
import type { StoreGet } from '@/store/storeState';
import { useKalvioStore } from '@/store/useKalvioStore';

/** What the work on the server's family group needs; tests bring their own. */
export interface GroupServices {
  getState: StoreGet;
  server: Pick<
    KalvioApiClient,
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
  server: kalvioApi,
  shareText: share.text,
};
