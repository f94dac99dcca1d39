// What travels to the account server and back.

export interface ApiConflict {
  serverVersion: number;
  syncScopeId?: string;
  /** The server's snapshot in wire form, unchecked. */
  state?: unknown;
  serverTimeEpochMs: number;
}

export interface ApiNetworkFailure {
  ok: false;
  kind: 'network';
  message: string;
}

export interface ApiServerFailure {
  ok: false;
  kind: 'server';
  status: number;
  code: string;
  message: string;
  retryAfterSeconds?: number;
  conflict?: ApiConflict;
}

export type ApiFailure = ApiNetworkFailure | ApiServerFailure;
export type ApiResult<T> = { ok: true; data: T; status: number } | ApiFailure;

export interface SessionResponse {
  user: {
    id: string;
    email: string;
    displayName: string;
    emailVerified?: boolean;
    avatarBase64?: string;
    isSupporter?: boolean;
    supporterUntilEpochMs?: number | null;
    aiOcrConfigured?: boolean;
    donationUrl?: string;
  };
  authMode?: string;
  sessionId?: string;
  accessToken?: string;
  refreshToken?: string;
  expiresAtEpochMs: number;
  sharedDevice?: boolean;
  serverTimeEpochMs?: number;
  offlineLeaseExpiresAtEpochMs?: number;
  hasPasskey?: boolean;
  passkeyCount?: number;
  csrfToken?: string;
}

export interface MeProfile {
  user: {
    id: string;
    email: string;
    displayName: string;
    avatarBase64?: string;
    isSupporter?: boolean;
    supporterUntilEpochMs?: number | null;
    aiOcrConfigured?: boolean;
    donationUrl?: string;
    cloudTipsUrl?: string;
    boostyUrl?: string;
  };
  hasPasskey?: boolean;
  passkeys?: { id: string; label: string; createdAtEpochMs: number; lastUsedEpochMs?: number | null }[];
  socialIdentities?: { provider: string; email?: string }[];
}

/** A nudge about an intake, sent by a member of the family. */
export interface FamilyReminder {
  id: string;
  fromDisplayName: string;
  targetMemberName: string;
  medicationName: string;
  message?: string;
  slotId?: string;
  createdAtEpochMs: number;
  ackedAtEpochMs?: number | null;
}

export interface FamilyOverview {
  group: { id: string; name: string; ownerUserId: string };
  members: {
    userId: string;
    email: string;
    displayName: string;
    avatarBase64?: string;
    role: string;
  }[];
  activeInvites?: { token: string; role: string; inviteUrl: string; expiresAtEpochMs: number }[];
  recentReminders?: FamilyReminder[];
  unreadReminders?: FamilyReminder[];
}

export interface AcceptedInviteOverview extends FamilyOverview {
  acceptedInvite?: { targetMemberId?: string | null; role?: string };
  syncScopeId?: string | null;
}

/** A medicine found by barcode, photo or name, on the server or in the offline catalogue. */
export interface CatalogMedicine {
  id?: string;
  tradeName: string;
  displayName?: string;
  dosageText?: string;
  composition?: string;
  inn?: string;
  manufacturer?: string;
  packSize?: number;
  formType?: string;
  formDescription?: string;
  photoUrl?: string;
}

export interface SocialProviderConfig {
  id: string;
  displayName: string;
  configured: boolean;
  status?: string;
  clientId: string;
  authorizeUrl: string;
  redirectUri: string;
  scope: string;
}

export interface SocialExchangeBody {
  authorizationCode: string;
  codeVerifier: string;
  redirectUri: string;
  deviceId: string;
  state: string;
  deviceName: string;
}

export interface PushRegistrationBody {
  token: string;
  platform: 'android' | 'rustore';
  appVersion: string;
  buildNumber: number;
  deviceName: string;
  soundKey: string;
  locale?: string;
  familyChannelId?: string;
  updatesChannelId?: string;
}

export interface ServerReminder {
  dedupeKey: string;
  slotId: string;
  courseId: string;
  scheduledAtEpochMs: number;
  expiresAtEpochMs: number;
  title: string;
  body: string;
  route: string;
}

export interface OcrLookupResult {
  found: boolean;
  parsed?: {
    name?: string;
    dosageText?: string;
    composition?: string;
    inn?: string;
    manufacturer?: string;
    formType?: string;
    packSize?: number;
  };
  /** All that could be read on the box. */
  recognizedText?: string;
  candidates?: CatalogMedicine[];
  /** What read it, such as "vision_llm". */
  engine?: string;
}

export interface AuthInterceptor {
  /** False for a token that is not the present user's: his own must not take its place. */
  isAccessTokenExpiringSoon(accessToken?: string): boolean;
  /** The new access token, or null when the session is over. Fails when it cannot be renewed just now. */
  refreshAccessToken(failedAccessToken?: string): Promise<string | null>;
}

export interface RenewedTokens {
  accessToken: string;
  refreshToken: string;
  expiresAtEpochMs: number;
}

/** A whole family, on its way to the server. */
export interface SyncPushRequest {
  /** The server's version that this device knows, or 0. */
  baseVersion: number;
  syncScopeId?: string;
  mutations: {
    clientMutationId: string;
    entityType: string;
    entityId: string;
    operation: string;
    payload: object;
  }[];
  /** What the family shares, and what is the user's alone: both in wire form. */
  fullState: object;
  privateState: object;
}

/** A whole family as the server sends it. */
export interface SyncPullResponse {
  serverVersion: number;
  privateServerVersion?: number;
  syncScopeId?: string | null;
  /** The user is in another family now. */
  scopeChanged?: boolean;
  hasChanges?: boolean;
  hasPrivateChanges?: boolean;
  /** In wire form, unchecked. */
  state?: unknown;
  privateState?: unknown;
}

export interface PushTestCounts {
  fcmConfigured?: boolean;
  fcmSent?: number;
  deviceTokenCount?: number;
  fcmFailed?: number;
  fcmPruned?: number;
  lastError?: string;
}

export interface ServerHealth {
  version?: string;
  db?: string;
  catalog?: { totalRecords?: number };
  rapidOcrConfigured?: boolean;
  smtpConfigured?: boolean;
}

export interface FeedbackMessage {
  category: string;
  message: string;
  contact?: string;
  screen: string;
  platform: string;
  appVersion: string;
}
