import { buildSettings } from '@/core/appConfig';
import { extractFamilyInviteToken } from '@/domain/cabinet/codes';

/** The sign-in session itself waits for these. */
const SIGN_IN_RETURNS = ['/auth/callback', '/auth/yandex', '/auth/vk', '/v1/auth/social/', '/blank.html'];

/** Gives the path that a link of the system stands for; null when no screen shall open for it. */
export function redirectSystemPath({ path }: { path: string }): string | null {
  const lower = path.toLowerCase();
  const isSignInReturn =
    SIGN_IN_RETURNS.some((part) => lower.includes(part)) ||
    lower.startsWith(`vk${buildSettings.vkClientId}://`);
  if (isSignInReturn) return null;
  // A token is any text: without the encoding one with a slash would be another route.
  return isInviteLink(path) ? `/invite/${encodeURIComponent(extractFamilyInviteToken(path))}` : path;
}

export function isInviteLink(link: string): boolean {
  return /\/join\/|family\/join/i.test(link);
}
