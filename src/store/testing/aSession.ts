import type { AuthSession } from '@/data/session/types';

const HOUR_MS = 3_600_000;

export function aSession(overrides: Partial<AuthSession> = {}): AuthSession {
  return {
    userId: 'user_anna',
    email: 'anna@example.com',
    displayName: 'Anna',
    authMode: 'bearer',
    accessToken: 'access-1',
    refreshToken: 'refresh-1',
    expiresAtEpochMs: Date.now() + HOUR_MS,
    sharedDevice: false,
    avatarBase64: '',
    ...overrides,
  };
}
