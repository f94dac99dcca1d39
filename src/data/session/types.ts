/** The stored sign-in. It counts only with a user id, an access token and a refresh token. */
export interface AuthSession {
  userId: string;
  email: string;
  displayName: string;
  emailVerified?: boolean;
  authMode: 'bearer';
  sessionId?: string;
  accessToken: string;
  refreshToken: string;
  /** Expiry of the access token. */
  expiresAtEpochMs: number;
  sharedDevice: boolean;
  serverTimeEpochMs?: number;
  offlineLeaseExpiresAtEpochMs?: number;
  hasPasskey?: boolean;
  passkeyCount?: number;
  /** Kept in memory only: the stored session holds the empty text. */
  avatarBase64: string;
  isSupporter?: boolean;
  supporterUntilEpochMs?: number | null;
  aiOcrConfigured?: boolean;
  donationUrl?: string;
}

export interface StoredSessionEnvelope {
  v: 3;
  savedAtMs: number;
  session: AuthSession;
}

/**
 * The session and the per-device preferences in the secure store.
 * Preferences never fail: an unreadable one is null, a failed write is dropped; "" counts as absent.
 */
export interface SecureSessionStorage {
  readSession(): Promise<AuthSession | null>;
  /** Rejects when neither of the two entries could be written. */
  saveSession(session: AuthSession): Promise<void>;
  clearSession(): Promise<void>;
  readPreference(key: string): Promise<string | null>;
  savePreference(key: string, value: string): Promise<void>;
}
