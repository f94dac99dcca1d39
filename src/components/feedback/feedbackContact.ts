import { isSyntheticAccountEmail } from '@/domain/members/memberIdentity';

/** The address at which an account can be answered; null for a placeholder. */
export function reachableEmail(accountEmail: string | null | undefined): string | null {
  return isSyntheticAccountEmail(accountEmail) ? null : (accountEmail?.trim() ?? null);
}

/**
 * Where the answer to a message goes.
 *  1. Without an account e-mail: what was typed, if anything.
 *  2. Nothing typed, or the e-mail itself: the e-mail as the account has it.
 *  3. A text that names the e-mail: the text.
 *  4. Any other text stands beside the e-mail.
 */
export function feedbackContact(typedContact: string, email: string | null): string | undefined {
  const typed = typedContact.trim();
  if (!email) return typed || undefined;
  const folded = typed.toLowerCase();
  if (!typed || folded === email.toLowerCase()) return email;
  return folded.includes(email.toLowerCase()) ? typed : `${email} (${typed})`;
}
