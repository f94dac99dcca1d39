import { accountKeyFor } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';

/** Who uses the app: the account, when there is one, and the member that stands for him. */
export function useAccount() {
  const authMode = useKalvioStore((state) => state.authMode);
  const session = useKalvioStore((state) => state.session);
  const user = useKalvioStore((state) => state.me?.user);
  const { viewer } = useViewer();
  const isSignedIn = authMode === 'authenticated';
  return {
    isSignedIn,
    accountKey: accountKeyFor({ authMode, session }),
    member: viewer,
    name: user?.displayName || session?.displayName || viewer?.name || null,
    email: user?.email || session?.email || null,
    photo: isSignedIn ? (user?.avatarBase64 ?? session?.avatarBase64) : null,
    isSupporter: Boolean(user?.isSupporter || session?.isSupporter),
    cloudTipsUrl: user?.cloudTipsUrl,
    boostyUrl: user?.boostyUrl,
  };
}

export type Account = ReturnType<typeof useAccount>;
