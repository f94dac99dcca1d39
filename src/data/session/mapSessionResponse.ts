import type { SessionResponse } from '@/data/server/types';
import type { AuthSession } from './types';

/** Makes the session of the server's answer to a sign-in of any kind. */
export function mapSessionResponse(answer: SessionResponse): AuthSession {
  const { user } = answer;
  return {
    userId: user.id,
    email: user.email,
    displayName: user.displayName,
    emailVerified: user.emailVerified,
    authMode: 'bearer',
    sessionId: answer.sessionId,
    accessToken: answer.accessToken ?? '',
    refreshToken: answer.refreshToken ?? '',
    expiresAtEpochMs: answer.expiresAtEpochMs,
    sharedDevice: answer.sharedDevice ?? false,
    serverTimeEpochMs: answer.serverTimeEpochMs,
    offlineLeaseExpiresAtEpochMs: answer.offlineLeaseExpiresAtEpochMs,
    hasPasskey: answer.hasPasskey,
    passkeyCount: answer.passkeyCount,
    avatarBase64: user.avatarBase64 ?? '',
    isSupporter: user.isSupporter,
    supporterUntilEpochMs: user.supporterUntilEpochMs,
    aiOcrConfigured: user.aiOcrConfigured,
    donationUrl: user.donationUrl,
  };
}
