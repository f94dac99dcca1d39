import { appConfig } from '@/core/appConfig';
import { getActiveLocale } from '@/core/texts';
import { createServerRequest, LOGOUT_PATH, REFRESH_PATH } from './request';
import { type HttpTransport, platformTransport } from './transport';
import type { AccountServerClient, ApiResult, AuthInterceptor } from './types';

type RefreshAnswer = ApiResult<{ accessToken: string; refreshToken: string; expiresAtEpochMs: number }>;

/** All that the app asks of the account server. What each answer holds stands in `types.ts`. */
export function createApiClient(
  baseUrl: string,
  transport: HttpTransport = platformTransport,
): AccountServerClient {
  let interceptor: AuthInterceptor | null = null;
  let refreshInFlight: Promise<RefreshAnswer> | null = null;
  const request = createServerRequest(baseUrl, transport, () => interceptor);

  return {
    configureAuthInterceptor(hooks) {
      interceptor = hooks;
    },

    startEmailOtp: (email, displayName = '') =>
      request('POST', '/v1/auth/email/start', { body: { email, displayName } }),
    verifyEmailOtp: (email, code, displayName = '', deviceName = '') =>
      request('POST', '/v1/auth/email/verify-otp', { body: { email, code, displayName, deviceName } }),
    getSocialProviders: () => request('GET', '/v1/auth/social/providers'),
    exchangeSocialAuth: (provider, body) => request('POST', `/v1/auth/social/${provider}/exchange`, { body }),
    getPasskeyLoginOptions: (email = '') =>
      request('POST', '/v1/auth/passkey/login/options', { body: { email } }),
    verifyPasskeyLogin: (challengeId, credentialJson, deviceName = '') =>
      request('POST', '/v1/auth/passkey/login/verify', { body: { challengeId, credentialJson, deviceName } }),
    getPasskeyRegisterOptions: (accessToken) =>
      request('POST', '/v1/auth/passkey/register/options', { accessToken }),
    verifyPasskeyRegister: (accessToken, challengeId, credentialJson, label) =>
      request('POST', '/v1/auth/passkey/register/verify', {
        accessToken,
        body: { challengeId, credentialJson, label },
      }),
    deletePasskey: (accessToken, id) => request('DELETE', `/v1/auth/passkey/${segment(id)}`, { accessToken }),

    refreshToken(refreshToken, deviceName = '', attemptId = '') {
      if (refreshInFlight) return refreshInFlight;
      const attempt = attemptId.trim();
      const running = request<{ accessToken: string; refreshToken: string; expiresAtEpochMs: number }>(
        'POST',
        REFRESH_PATH,
        attempt
          ? {
              body: { refreshToken, deviceName, attemptId: attempt },
              headers: { 'Idempotency-Key': attempt },
            }
          : { body: { refreshToken, deviceName } },
      ).finally(() => {
        refreshInFlight = null;
      });
      refreshInFlight = running;
      return running;
    },
    logout: (refreshToken) =>
      request('POST', LOGOUT_PATH, { body: refreshToken.trim() ? { refreshToken } : {} }),
    getMe: (accessToken) => request('GET', '/v1/auth/me', { accessToken }),
    listSessions: (accessToken) => request('GET', '/v1/auth/sessions', { accessToken }),
    revokeSession: (accessToken, id) =>
      request('DELETE', `/v1/auth/sessions/${segment(id)}`, { accessToken }),
    logoutAll: (accessToken, keepRefreshToken, keepCurrent) =>
      request('POST', '/v1/auth/logout-all', {
        accessToken,
        body: keepCurrent ? { keepCurrent } : keepRefreshToken ? { keepRefreshToken } : undefined,
      }),

    updateUserLocale: (accessToken, locale) =>
      request('PUT', '/v1/me/locale', { accessToken, body: { locale }, timeoutMs: 8000 }),
    exportServerAccount: (accessToken) => request('GET', '/v1/auth/account/export', { accessToken }),
    deleteServerAccount: (accessToken) => request('DELETE', '/v1/auth/account', { accessToken }),
    startLinkEmail: (accessToken, email) =>
      request('POST', '/v1/auth/account/email/start', { accessToken, body: { email } }),
    verifyLinkEmail: (accessToken, email, code) =>
      request('POST', '/v1/auth/account/email/verify', { accessToken, body: { email, code } }),
    linkSocialAccount: (accessToken, provider, body) =>
      request('POST', `/v1/auth/account/social/${provider}/link`, { accessToken, body }),
    unlinkSocialAccount: (accessToken, provider) =>
      request('DELETE', `/v1/auth/account/social/${provider}`, { accessToken }),
    uploadAvatar: (accessToken, avatarBase64) =>
      request('PUT', '/v1/auth/account/avatar', { accessToken, body: { avatarBase64 } }),
    deleteAvatar: (accessToken) => request('DELETE', '/v1/auth/account/avatar', { accessToken }),

    pushSync: (accessToken, body) =>
      request('POST', '/v1/sync/push', { accessToken, body, timeoutMs: 25_000 }),
    pullSync: (accessToken, since, privateSince = 0, scope) =>
      request('GET', `/v1/sync/pull${query({ since, privateSince, scope: scope || undefined })}`, {
        accessToken,
        timeoutMs: 20_000,
      }),
    pushSyncDelta: (accessToken, body) =>
      request('POST', '/v1/sync/delta/push', { accessToken, body, timeoutMs: 20_000 }),
    pullSyncDelta: (accessToken, sharedCursor, privateCursor = 0, scope, limit = 500) =>
      request(
        'GET',
        `/v1/sync/delta/pull${query({ sharedCursor, privateCursor, limit, scope: scope || undefined })}`,
        {
          accessToken,
        },
      ),

    getFamilyOverview: (accessToken) => request('GET', '/v1/family', { accessToken }),
    renameFamily: (accessToken, name) => request('PATCH', '/v1/family', { accessToken, body: { name } }),
    createFamilyInvite: (accessToken, role = 'MEMBER', targetMemberId) =>
      request('POST', '/v1/family/invites', {
        accessToken,
        body: targetMemberId ? { role, targetMemberId } : { role },
      }),
    previewFamilyInvite: (token, accessToken) =>
      request('GET', `/v1/family/invites/${segment(token)}`, { accessToken }),
    revokeFamilyInvite: (accessToken, token) =>
      request('DELETE', `/v1/family/invites/${segment(token)}`, { accessToken }),
    acceptFamilyInvite: (accessToken, token) =>
      request('POST', '/v1/family/invites/accept', { accessToken, body: { token } }),
    removeFamilyMember: (accessToken, userId) =>
      request('DELETE', `/v1/family/members/${segment(userId)}`, { accessToken }),
    leaveFamily: (accessToken) => request('POST', '/v1/family/leave', { accessToken }),
    transferFamilyOrganizer: (accessToken, body) =>
      request('POST', '/v1/family/transfer-organizer', {
        accessToken,
        body: 'targetEmail' in body ? { targetEmail: body.targetEmail.trim().toLowerCase() } : body,
      }),
    sendFamilyReminder: (accessToken, body) => request('POST', '/v1/family/reminders', { accessToken, body }),
    ackFamilyReminder: (accessToken, id) =>
      request('POST', `/v1/family/reminders/${segment(id)}/ack`, { accessToken }),

    lookupMedicineByGtin: (gtin, accessToken) =>
      request('GET', `/v1/medicines/lookup${query({ gtin })}`, { accessToken }),
    searchMedicines: (text, accessToken) =>
      request('GET', `/v1/medicines/search${query({ q: text })}`, { accessToken }),
    lookupMedicineByOcr: (imageBase64, gtin, accessToken) =>
      request('POST', '/v1/medicines/ocr-lookup', {
        accessToken,
        body: gtin ? { imageBase64, gtin } : { imageBase64 },
        timeoutMs: 30_000,
      }),
    contributeMedicine: (accessToken, body) =>
      request('POST', '/v1/medicines/contribute', { accessToken, body }),
    uploadMedicinePhoto: (accessToken, body) =>
      request('POST', '/v1/medicines/photos', { accessToken, body, timeoutMs: 20_000 }),
    deleteMedicinePhoto: (accessToken, id) =>
      request('DELETE', `/v1/medicines/photos/${segment(id)}`, { accessToken, timeoutMs: 12_000 }),

    registerPushToken: (body, accessToken) =>
      request('POST', '/v1/push/register', {
        accessToken,
        body: { ...body, locale: body.locale || getActiveLocale() },
        timeoutMs: 10_000,
      }),
    unregisterPushToken: (token, accessToken) =>
      request('DELETE', '/v1/push/register', { accessToken, body: { token }, timeoutMs: 8000 }),
    sendTestPush: (accessToken, body = {}) => request('POST', '/v1/push/test', { accessToken, body }),
    syncScheduledWebReminders: (accessToken, body) =>
      request('PUT', '/v1/push/web/reminders/sync', { accessToken, body, timeoutMs: 12_000 }),

    checkHealth: () => request('GET', '/health', { timeoutMs: 8000 }),
    getLatestRelease: () => request('GET', '/releases/latest.json', { timeoutMs: 8000 }),
    submitFeedback: (body, accessToken) => request('POST', '/v1/feedback', { accessToken, body }),
  };
}

/** The app's one client. */
export const apiClient = createApiClient(appConfig.apiBaseUrl);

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
