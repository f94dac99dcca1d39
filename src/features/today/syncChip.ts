import type { TextKey } from '@/core/textKeys';
import type { AuthMode, SyncStatus } from '@/store/storeState';

interface SyncChipLook {
  label: TextKey<'today'> | '409';
  tone: 'success' | 'warning' | 'error';
  icon: string;
}

const looks: Record<SyncStatus, SyncChipLook> = {
  idle: { label: 'header.sync.synced', tone: 'success', icon: 'sys-sync' },
  syncing: { label: 'header.sync.syncing', tone: 'success', icon: 'sys-sync' },
  synced: { label: 'header.sync.synced', tone: 'success', icon: 'sys-sync' },
  offline: { label: 'header.sync.offline', tone: 'warning', icon: 'sys-sync' },
  error: { label: 'header.sync.error', tone: 'error', icon: 'sys-sync' },
  // The answer of the server, whose changes and this device's exclude each other.
  conflict: { label: '409', tone: 'warning', icon: 'sys-sync' },
  auth_expired: { label: 'header.sync.signIn', tone: 'error', icon: 'status-attention' },
};

/** What the header says of the copy on the server. Without an account there is none. */
export function syncChipLook(authMode: AuthMode, status: SyncStatus): SyncChipLook {
  const look = looks[status];
  return authMode === 'local-only' ? { ...look, label: 'header.sync.local', icon: 'sys-offline' } : look;
}
