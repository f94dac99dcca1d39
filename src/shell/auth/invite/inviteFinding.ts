import type { KalvioApiClient } from '@/data/server/kalvioApi';
import type { InviteAcceptance } from '@/store/storeState';
import type { Notice } from '../notice';

export interface FamilyInvitePreview {
  groupName: string;
  organizerName: string;
  role: string;
  alreadyMember?: boolean;
}

/** What takes the place of the invitation on the screen. */
export type InviteRefusal = 'expired' | 'used' | 'organizerConflict';

/** What the server has said about a code. */
export interface InviteFinding {
  token: string;
  preview: FamilyInvitePreview | null;
  refusal: InviteRefusal | null;
  /** Stands under the code field. */
  error: Notice | null;
}

type PreviewAnswer = Awaited<ReturnType<KalvioApiClient['previewFamilyInvite']>>;

/** Without an answer the invitation can still be accepted, so nothing is said about that. */
export function findingOfPreview(token: string, answer: PreviewAnswer): InviteFinding {
  if (answer.ok) return { token, preview: answer.data, refusal: null, error: null };
  const { status, code } = answer.kind === 'server' ? answer : { status: 0, code: '' };
  const isUsed = status === 409 && code === 'INVITE_ALREADY_USED';
  return {
    token,
    preview: null,
    refusal: status === 410 ? 'expired' : isUsed ? 'used' : null,
    error: status === 404 ? (t) => t('invite.errors.notFound') : null,
  };
}

export function findingOfJoining(
  token: string,
  { status, code, message }: Extract<InviteAcceptance, { ok: false }>,
): InviteFinding {
  const refusal = refusalOfJoining(status, code);
  return { token, preview: null, refusal, error: refusal ? null : () => message };
}

/** The order counts: an organizer who may not leave his family is answered with 409 as well. */
function refusalOfJoining(status?: number, code?: string): InviteRefusal | null {
  if (status === 410 || code === 'INVITE_EXPIRED') return 'expired';
  if (code === 'ORGANIZER_TRANSFER_REQUIRED') return 'organizerConflict';
  return status === 409 || code === 'INVITE_ALREADY_USED' ? 'used' : null;
}
