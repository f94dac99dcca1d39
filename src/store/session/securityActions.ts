import type { StoreContext } from '../storeContext';
import { storeText } from '../storeHelpers';
import type { SecurityActions } from '../storeState';

/**
 * What the security screen shows and offers. The vault with a PIN or a passkey protects the data of a shared
 * browser; here the whole database is encrypted, so its actions answer that there is nothing to unlock.
 */
export function createSecurityActions({ get, set, storage }: StoreContext): SecurityActions {
  return {
    async refreshStorageSecurityStatus() {
      const status = await storage.getStorageSecurityStatus().catch(() => null);
      const storageSecurityStatus = status && { offlineLeaseExpiresAtMs: null, ...status };
      set({ storageSecurityStatus });
      return storageSecurityStatus;
    },

    setWebSharedDeviceMode: async () => {},
    enableWebVaultPin: async () => false,
    enableWebVaultPrf: async () => ({ ok: false, message: storeText('security.passkeyPrfWebOnly') }),
    unlockWebVaultWithPin: async () => true,
    unlockWebVaultWithPrf: async () => true,
    lockWebVaultNow() {},
    disableWebVaultEncryption: async () => {},
    async resetLockedWebVaultAndLogout() {
      set({ webVaultLocked: false, webVaultMode: 'none' });
      await get().logout();
    },
  };
}
