import type { MeProfile } from '@/data/server/types';
import type { AuthSession } from '@/data/session/types';
import { rebindSnapshotToCurrentUser } from '@/domain/members/memberIdentity';
import { settled } from '../inBackground';
import type { StoreContext } from '../storeContext';
import type { SessionActions } from '../storeState';

export function createProfileRefresh({
  get,
  set,
  server,
  secureStorage,
  persistLatestStateSerialized,
  currentSessionEpoch,
}: StoreContext): Pick<SessionActions, 'refreshProfileMe'> {
  return {
    async refreshProfileMe() {
      const epoch = currentSessionEpoch();
      const { session } = get();
      if (!session) return;
      const { userId } = session;
      const answer = await server.getMe(session.accessToken);
      /** The session as it is now: its tokens may have been renewed during a wait. */
      const currentSession = () => {
        const { session: held } = get();
        return epoch === currentSessionEpoch() && held?.userId === userId ? held : null;
      };
      const before = currentSession();
      if (!answer.ok || !before) return;

      const { user } = answer.data;
      const { snapshot } = get();
      const rebound = rebindSnapshotToCurrentUser(snapshot, {
        userId: user.id || userId,
        email: user.email || before.email,
        displayName: user.displayName || before.displayName,
        avatarBase64: user.avatarBase64,
      });
      if (rebound !== snapshot) {
        set({ snapshot: rebound });
        await settled(() => persistLatestStateSerialized(epoch, userId));
      }

      const stored = currentSession();
      if (!stored) return;
      await settled(() => secureStorage.saveSession(withProfile(stored, answer.data)));
      const held = currentSession();
      if (held) set({ me: answer.data, session: withProfile(held, answer.data) });
    },
  };
}

function withProfile(session: AuthSession, { user, hasPasskey, passkeys }: MeProfile): AuthSession {
  return {
    ...session,
    displayName: user.displayName || session.displayName,
    email: user.email || session.email,
    avatarBase64: user.avatarBase64 ?? session.avatarBase64,
    hasPasskey,
    passkeyCount: passkeys?.length ?? session.passkeyCount,
    isSupporter: user.isSupporter,
    supporterUntilEpochMs: user.supporterUntilEpochMs ?? null,
    aiOcrConfigured: user.aiOcrConfigured,
    donationUrl: user.donationUrl || session.donationUrl,
  };
}
