import type { ReleaseFile } from './releaseFile';

// The account server as the app calls it. No operation throws: every answer is an `ApiResult`.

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
type Answer<T = unknown> = Promise<ApiResult<T>>;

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
  isAccessTokenExpiringSoon(): boolean;
  /** The new access token, or null when the session could not be refreshed. */
  refreshAccessToken(failedAccessToken?: string): Promise<string | null>;
}

export interface AccountServerClient {
  configureAuthInterceptor(hooks: AuthInterceptor): void;

  startEmailOtp(
    email: string,
    displayName?: string,
  ): Answer<{ expiresInSeconds?: number; retryAfterSeconds?: number }>;
  verifyEmailOtp(
    email: string,
    code: string,
    displayName?: string,
    deviceName?: string,
  ): Answer<SessionResponse>;
  getSocialProviders(): Answer<{ providers: SocialProviderConfig[] }>;
  exchangeSocialAuth(provider: string, body: SocialExchangeBody): Answer<SessionResponse>;
  getPasskeyLoginOptions(email?: string): Answer<{ challengeId: string; optionsJson: string }>;
  verifyPasskeyLogin(
    challengeId: string,
    credentialJson: string,
    deviceName?: string,
  ): Answer<SessionResponse>;
  getPasskeyRegisterOptions(accessToken: string): Answer<{ challengeId: string; optionsJson: string }>;
  verifyPasskeyRegister(
    accessToken: string,
    challengeId: string,
    credentialJson: string,
    label: string,
  ): Answer;
  deletePasskey(accessToken: string, id: string): Answer;
  refreshToken(
    refreshToken: string,
    deviceName?: string,
    attemptId?: string,
  ): Answer<{ accessToken: string; refreshToken: string; expiresAtEpochMs: number }>;
  logout(refreshToken: string): Answer;
  getMe(accessToken: string): Answer<MeProfile>;
  listSessions(
    accessToken: string,
  ): Answer<{ sessions: { id: string; deviceName: string; createdAtEpochMs: number }[] }>;
  revokeSession(accessToken: string, id: string): Answer;
  logoutAll(
    accessToken: string,
    keepRefreshToken?: string,
    keepCurrent?: boolean,
  ): Answer<{ revokedSessions: number; accessToken?: string; expiresAtEpochMs?: number }>;

  updateUserLocale(accessToken: string, locale: string): Answer;
  exportServerAccount(accessToken: string): Answer;
  deleteServerAccount(accessToken: string): Answer;
  startLinkEmail(accessToken: string, email: string): Answer;
  verifyLinkEmail(accessToken: string, email: string, code: string): Answer;
  linkSocialAccount(accessToken: string, provider: string, body: SocialExchangeBody): Answer;
  unlinkSocialAccount(accessToken: string, provider: string): Answer;
  uploadAvatar(accessToken: string, avatarBase64: string): Answer;
  deleteAvatar(accessToken: string): Answer;

  // The bodies of the four exchanges are checked by the synchronisation, which alone reads them.
  pushSync(accessToken: string, body: unknown): Answer;
  pullSync(accessToken: string, since: number, privateSince?: number, scope?: string): Answer;
  pushSyncDelta(accessToken: string, body: unknown): Answer;
  pullSyncDelta(
    accessToken: string,
    sharedCursor: number,
    privateCursor?: number,
    scope?: string,
    limit?: number,
  ): Answer;

  getFamilyOverview(accessToken: string): Answer<FamilyOverview>;
  renameFamily(accessToken: string, name: string): Answer;
  createFamilyInvite(
    accessToken: string,
    role?: string,
    targetMemberId?: string,
  ): Answer<{ token: string; inviteUrl: string }>;
  previewFamilyInvite(
    token: string,
    accessToken?: string,
  ): Answer<{ groupName: string; organizerName: string; role: string; alreadyMember?: boolean }>;
  revokeFamilyInvite(accessToken: string, token: string): Answer;
  acceptFamilyInvite(accessToken: string, token: string): Answer<AcceptedInviteOverview>;
  removeFamilyMember(accessToken: string, userId: string): Answer;
  leaveFamily(accessToken: string): Answer<{ syncScopeId?: string | null }>;
  transferFamilyOrganizer(
    accessToken: string,
    body: { targetUserId: string } | { targetEmail: string },
  ): Answer<FamilyOverview>;
  sendFamilyReminder(
    accessToken: string,
    body: { targetMemberName: string; medicationName: string; slotId?: string; message?: string },
  ): Answer;
  ackFamilyReminder(accessToken: string, id: string): Answer;

  lookupMedicineByGtin(
    gtin: string,
    accessToken?: string,
  ): Answer<{ found: boolean; medicine?: CatalogMedicine }>;
  searchMedicines(query: string, accessToken?: string): Answer<{ results: CatalogMedicine[] }>;
  lookupMedicineByOcr(imageBase64: string, gtin?: string, accessToken?: string): Answer<OcrLookupResult>;
  contributeMedicine(accessToken: string, body: Record<string, unknown>): Answer;
  uploadMedicinePhoto(
    accessToken: string,
    body: { gtin?: string; tradeName: string; photoBase64: string },
  ): Answer<{ photoUrl: string }>;
  deleteMedicinePhoto(accessToken: string, id: string): Answer;

  registerPushToken(body: PushRegistrationBody, accessToken: string): Answer;
  unregisterPushToken(pushToken: string, accessToken: string): Answer;
  sendTestPush(
    accessToken: string,
    body?: Partial<PushRegistrationBody>,
  ): Answer<{
    fcmConfigured?: boolean;
    fcmSent?: number;
    deviceTokenCount?: number;
    fcmFailed?: number;
    fcmPruned?: number;
    lastError?: string;
  }>;
  syncScheduledWebReminders(
    accessToken: string,
    body: { timezoneIana: string; privacyMasked: boolean; reminders: ServerReminder[] },
  ): Answer;

  checkHealth(): Answer<{
    version?: string;
    db?: string;
    catalog?: { totalRecords?: number };
    rapidOcrConfigured?: boolean;
    smtpConfigured?: boolean;
  }>;
  getLatestRelease(): Answer<ReleaseFile>;
  submitFeedback(
    body: {
      category: string;
      message: string;
      contact?: string;
      screen: string;
      platform: string;
      appVersion: string;
    },
    accessToken?: string,
  ): Answer;
}
