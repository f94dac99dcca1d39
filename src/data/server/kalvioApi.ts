import { appConfig } from '@/core/appConfig';
import { getActiveLocale } from '@/core/texts';
import type { ReleaseFile } from './releaseFile';
import { createServerRequest, LOGOUT_PATH, REFRESH_PATH, type ServerRequest } from './request';
import { type HttpTransport, platformTransport } from './transport';
import type {
  AcceptedInviteOverview,
  ApiResult,
  AuthInterceptor,
  CatalogMedicine,
  FamilyOverview,
  FeedbackMessage,
  MeProfile,
  OcrLookupResult,
  PushRegistrationBody,
  PushTestCounts,
  RenewedTokens,
  ServerHealth,
  ServerReminder,
  SessionResponse,
  SocialExchangeBody,
  SocialProviderConfig,
  SyncPullResponse,
  SyncPushRequest,
} from './types';

/**
 * All that the app asks of the account server. No operation throws: every answer is an `ApiResult`. Operations are
 * fields, so that a caller may take a single one along.
 */
export class KalvioApiClient {
  /** Without a slash at its end. */
  readonly baseUrl: string;
  readonly fetchImpl: HttpTransport;
  /** The store's hooks, which keep the access token fresh. */
  authInterceptor: AuthInterceptor | null = null;
  /** By the refresh token that is being renewed. */
  readonly refreshInFlight = new Map<string, Promise<ApiResult<RenewedTokens>>>();
  readonly request: ServerRequest;

  constructor(baseUrl = appConfig.apiBaseUrl, fetchImpl = platformTransport) {
    this.baseUrl = baseUrl.replace(/\/+$/, '');
    this.fetchImpl = fetchImpl;
    this.request = createServerRequest(this);
  }

  configureAuthInterceptor = (hooks: AuthInterceptor): void => {
    this.authInterceptor = hooks;
  };

  // Signing in and out

  startEmailOtp = (email: string, displayName = '') =>
    this.request<{ expiresInSeconds?: number; retryAfterSeconds?: number }>('POST', '/v1/auth/email/start', {
      body: { email, displayName },
    });
  verifyEmailOtp = (email: string, code: string, displayName = '', deviceName = '') =>
    this.request<SessionResponse>('POST', '/v1/auth/email/verify-otp', {
      body: { email, code, displayName, deviceName },
    });
  getSocialProviders = () =>
    this.request<{ providers: SocialProviderConfig[] }>('GET', '/v1/auth/social/providers');
  exchangeSocialAuth = (provider: string, body: SocialExchangeBody) =>
    this.request<SessionResponse>('POST', `/v1/auth/social/${provider}/exchange`, { body });
  getPasskeyLoginOptions = (email = '') =>
    this.request<PasskeyOptions>('POST', '/v1/auth/passkey/login/options', { body: { email } });
  verifyPasskeyLogin = (challengeId: string, credentialJson: string, deviceName = '') =>
    this.request<SessionResponse>('POST', '/v1/auth/passkey/login/verify', {
      body: { challengeId, credentialJson, deviceName },
    });
  getPasskeyRegisterOptions = (accessToken: string) =>
    this.request<PasskeyOptions>('POST', '/v1/auth/passkey/register/options', { accessToken });
  verifyPasskeyRegister = (accessToken: string, challengeId: string, credentialJson: string, label: string) =>
    this.request('POST', '/v1/auth/passkey/register/verify', {
      accessToken,
      body: { challengeId, credentialJson, label },
    });
  deletePasskey = (accessToken: string, id: string) =>
    this.request('DELETE', `/v1/auth/passkey/${segment(id)}`, { accessToken });

  /** One renewal of a token at a time: who asks with the same token meanwhile gets its answer. */
  refreshToken = (refreshToken: string, deviceName = '', attemptId = '') => {
    const pending = this.refreshInFlight.get(refreshToken);
    if (pending) return pending;
    const attempt = attemptId.trim();
    const body = { refreshToken, deviceName };
    const running = this.request<RenewedTokens>(
      'POST',
      REFRESH_PATH,
      attempt ? { body: { ...body, attemptId: attempt }, headers: { 'Idempotency-Key': attempt } } : { body },
    ).finally(() => this.refreshInFlight.delete(refreshToken));
    this.refreshInFlight.set(refreshToken, running);
    return running;
  };
  logout = (refreshToken: string) =>
    this.request('POST', LOGOUT_PATH, { body: refreshToken.trim() ? { refreshToken } : {} });
  getMe = (accessToken: string) => this.request<MeProfile>('GET', '/v1/auth/me', { accessToken });
  listSessions = (accessToken: string) =>
    this.request<{ sessions: { id: string; deviceName: string; createdAtEpochMs: number }[] }>(
      'GET',
      '/v1/auth/sessions',
      { accessToken },
    );
  revokeSession = (accessToken: string, id: string) =>
    this.request('DELETE', `/v1/auth/sessions/${segment(id)}`, { accessToken });
  logoutAll = (accessToken: string, keepRefreshToken?: string, keepCurrent?: boolean) =>
    this.request<{ revokedSessions: number; accessToken?: string; expiresAtEpochMs?: number }>(
      'POST',
      '/v1/auth/logout-all',
      {
        accessToken,
        body: keepCurrent ? { keepCurrent } : keepRefreshToken ? { keepRefreshToken } : undefined,
      },
    );

  // The account

  updateUserLocale = (accessToken: string, locale: string) =>
    this.request('PUT', '/v1/me/locale', { accessToken, body: { locale }, timeoutMs: 8000 });
  exportServerAccount = (accessToken: string) =>
    this.request('GET', '/v1/auth/account/export', { accessToken });
  deleteServerAccount = (accessToken: string) => this.request('DELETE', '/v1/auth/account', { accessToken });
  startLinkEmail = (accessToken: string, email: string) =>
    this.request('POST', '/v1/auth/account/email/start', { accessToken, body: { email } });
  verifyLinkEmail = (accessToken: string, email: string, code: string) =>
    this.request('POST', '/v1/auth/account/email/verify', { accessToken, body: { email, code } });
  linkSocialAccount = (accessToken: string, provider: string, body: SocialExchangeBody) =>
    this.request('POST', `/v1/auth/account/social/${provider}/link`, { accessToken, body });
  unlinkSocialAccount = (accessToken: string, provider: string) =>
    this.request('DELETE', `/v1/auth/account/social/${provider}`, { accessToken });
  uploadAvatar = (accessToken: string, avatarBase64: string) =>
    this.request('PUT', '/v1/auth/account/avatar', { accessToken, body: { avatarBase64 } });
  deleteAvatar = (accessToken: string) => this.request('DELETE', '/v1/auth/account/avatar', { accessToken });

  // Synchronisation. It alone reads these answers, and checks them.

  pushSync = (accessToken: string, body: SyncPushRequest) =>
    this.request('POST', '/v1/sync/push', { accessToken, body, timeoutMs: 25_000 });
  pullSync = (accessToken: string, since: number, privateSince = 0, scope?: string) =>
    this.request<SyncPullResponse>(
      'GET',
      `/v1/sync/pull${query({ since, privateSince, scope: scope || undefined })}`,
      { accessToken, timeoutMs: 20_000 },
    );
  pushSyncDelta = (accessToken: string, body: unknown) =>
    this.request('POST', '/v1/sync/delta/push', { accessToken, body, timeoutMs: 20_000 });
  pullSyncDelta = (
    accessToken: string,
    sharedCursor: number,
    privateCursor = 0,
    scope?: string,
    limit = 500,
  ) =>
    this.request(
      'GET',
      `/v1/sync/delta/pull${query({ sharedCursor, privateCursor, limit, scope: scope || undefined })}`,
      { accessToken },
    );

  // The family

  getFamilyOverview = (accessToken: string) =>
    this.request<FamilyOverview>('GET', '/v1/family', { accessToken });
  renameFamily = (accessToken: string, name: string) =>
    this.request('PATCH', '/v1/family', { accessToken, body: { name } });
  createFamilyInvite = (accessToken: string, role = 'MEMBER', targetMemberId?: string) =>
    this.request<{ token: string; inviteUrl: string }>('POST', '/v1/family/invites', {
      accessToken,
      body: targetMemberId ? { role, targetMemberId } : { role },
    });
  previewFamilyInvite = (token: string, accessToken?: string) =>
    this.request<{ groupName: string; organizerName: string; role: string; alreadyMember?: boolean }>(
      'GET',
      `/v1/family/invites/${segment(token)}`,
      { accessToken },
    );
  revokeFamilyInvite = (accessToken: string, token: string) =>
    this.request('DELETE', `/v1/family/invites/${segment(token)}`, { accessToken });
  acceptFamilyInvite = (accessToken: string, token: string) =>
    this.request<AcceptedInviteOverview>('POST', '/v1/family/invites/accept', {
      accessToken,
      body: { token },
    });
  removeFamilyMember = (accessToken: string, userId: string) =>
    this.request('DELETE', `/v1/family/members/${segment(userId)}`, { accessToken });
  leaveFamily = (accessToken: string) =>
    this.request<{ syncScopeId?: string | null }>('POST', '/v1/family/leave', { accessToken });
  transferFamilyOrganizer = (accessToken: string, body: { targetUserId: string } | { targetEmail: string }) =>
    this.request<FamilyOverview>('POST', '/v1/family/transfer-organizer', {
      accessToken,
      body: 'targetEmail' in body ? { targetEmail: body.targetEmail.trim().toLowerCase() } : body,
    });
  sendFamilyReminder = (
    accessToken: string,
    body: { targetMemberName: string; medicationName: string; slotId?: string; message?: string },
  ) => this.request('POST', '/v1/family/reminders', { accessToken, body });
  ackFamilyReminder = (accessToken: string, id: string) =>
    this.request('POST', `/v1/family/reminders/${segment(id)}/ack`, { accessToken });

  // Medicines

  lookupMedicineByGtin = (gtin: string, accessToken?: string) =>
    this.request<{ found: boolean; medicine?: CatalogMedicine }>(
      'GET',
      `/v1/medicines/lookup${query({ gtin })}`,
      { accessToken },
    );
  searchMedicines = (text: string, accessToken?: string) =>
    this.request<{ results: CatalogMedicine[] }>('GET', `/v1/medicines/search${query({ q: text })}`, {
      accessToken,
    });
  lookupMedicineByOcr = (imageBase64: string, gtin?: string, accessToken?: string) =>
    this.request<OcrLookupResult>('POST', '/v1/medicines/ocr-lookup', {
      accessToken,
      body: gtin ? { imageBase64, gtin } : { imageBase64 },
      timeoutMs: 30_000,
    });
  contributeMedicine = (accessToken: string, body: Record<string, unknown>) =>
    this.request('POST', '/v1/medicines/contribute', { accessToken, body });
  uploadMedicinePhoto = (
    accessToken: string,
    body: { gtin?: string; tradeName: string; photoBase64: string },
  ) =>
    this.request<{ photoUrl: string }>('POST', '/v1/medicines/photos', {
      accessToken,
      body,
      timeoutMs: 20_000,
    });
  deleteMedicinePhoto = (accessToken: string, id: string) =>
    this.request('DELETE', `/v1/medicines/photos/${segment(id)}`, { accessToken, timeoutMs: 12_000 });

  // Push notifications

  registerPushToken = (body: PushRegistrationBody, accessToken: string) =>
    this.request('POST', '/v1/push/register', {
      accessToken,
      body: { ...body, locale: body.locale || getActiveLocale() },
      timeoutMs: 10_000,
    });
  unregisterPushToken = (pushToken: string, accessToken: string) =>
    this.request('DELETE', '/v1/push/register', {
      accessToken,
      body: { token: pushToken },
      timeoutMs: 8000,
    });
  sendTestPush = (accessToken: string, body: Partial<PushRegistrationBody> = {}) =>
    this.request<PushTestCounts>('POST', '/v1/push/test', { accessToken, body });
  syncScheduledWebReminders = (
    accessToken: string,
    body: { timezoneIana: string; privacyMasked: boolean; reminders: ServerReminder[] },
  ) => this.request('PUT', '/v1/push/web/reminders/sync', { accessToken, body, timeoutMs: 12_000 });

  // The rest

  checkHealth = () => this.request<ServerHealth>('GET', '/health', { timeoutMs: 8000 });
  getLatestRelease = () => this.request<ReleaseFile>('GET', '/releases/latest.json', { timeoutMs: 8000 });
  submitFeedback = (body: FeedbackMessage, accessToken?: string) =>
    this.request('POST', '/v1/feedback', { accessToken, body });
}

/** The app's one client. */
export const kalvioApi = new KalvioApiClient();

interface PasskeyOptions {
  challengeId: string;
  optionsJson: string;
}

/**
 * Text from outside, such as an invite's code, as one part of the path. "." and ".." would lead to another one
 * however they are written, so they are encoded twice: the server knows nothing of that name.
 */
function segment(text: string): string {
  return /^\.{1,2}$/.test(text) ? text.replaceAll('.', '%252E') : encode(text);
}

/** The parameters that are given, in their order. */
function query(parameters: Record<string, string | number | undefined>): string {
  const given = Object.entries(parameters).flatMap(([name, value]) =>
    value === undefined ? [] : [`${name}=${encode(String(value))}`],
  );
  return `?${given.join('&')}`;
}

/** Half of a character, as a cut text may end in, cannot be encoded. */
function encode(text: string): string {
  return encodeURIComponent(text.replace(/[\uD800-\uDFFF]/gu, '\uFFFD'));
}
