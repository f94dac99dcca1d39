import { router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { useLeaveOnce } from '@/components/presses/useLeaveOnce';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { tCore } from '@/core/texts';
import { kalvioApi } from '@/data/server/kalvioApi';
import { extractFamilyInviteToken } from '@/domain/cabinet/codes';
import { safeGoBack } from '@/platform/navigation';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { catchUp, sendUnsentChanges } from '@/store/sync/sendUnsentChanges';
import { useKalvioStore } from '@/store/useKalvioStore';
import { routeText } from '../routeText';
import { bringInvite, putInviteAside } from '../waitingInvite';
import { findingOfJoining, findingOfPreview, type InviteFinding } from './inviteFinding';
import { findWhatStaysBehind } from './staysBehind';

const store = useKalvioStore.getState;

/** An invitation, from its code to the family that it leads into. */
export function useFamilyInvite() {
  const linkToken = extractFamilyInviteToken(routeText(useLocalSearchParams().token));
  const [text, setText] = useState(linkToken);
  const token = extractFamilyInviteToken(text);
  const accessToken = useKalvioStore(accessTokenOf);
  const [previewed, setPreviewed] = useState<InviteFinding | null>(null);
  /** Joining tells more than the preview, which may be asked again while it runs. */
  const [refused, setRefused] = useState<InviteFinding | null>(null);
  const [asksToLose, setAsksToLose] = useState(false);
  const [staysBehind, setStaysBehind] = useState<string[]>([]);
  const { running, run } = useSingleFlight<'accept'>();
  const leaveOnce = useLeaveOnce();
  const [hasJoined, setHasJoined] = useState(false);

  useEffect(() => {
    if (linkToken) setText(linkToken);
  }, [linkToken]);

  useEffect(() => {
    if (!token) return;
    let isLatest = true;
    inBackground(async () => {
      const answer = await kalvioApi.previewFamilyInvite(token, accessToken ?? undefined);
      if (isLatest) setPreviewed(findingOfPreview(token, answer));
    });
    return () => {
      isLatest = false;
    };
  }, [token, accessToken]);

  const openFamily = () => leaveOnce(() => router.dismissTo('/(tabs)/family'));
  // Joining takes its time. An intake that was opened above meanwhile is not closed by it.
  useFocusEffect(() => {
    if (hasJoined) openFamily();
  });

  const join = async () => {
    const result = await store()
      .acceptFamilyInvite(token)
      .catch(() => ({ ok: false, message: tCore('errorState.defaultTitle', { ns: 'ui' }) }) as const);
    if (!result.ok) {
      setRefused(findingOfJoining(token, result));
      return;
    }
    const { groupName, member } = result;
    store().showToast(
      member
        ? tCore('invite.joinedAsToast', { ns: 'auth', groupName, memberName: member.name })
        : tCore('invite.joinedToast', { ns: 'auth', groupName }),
    );
    setHasJoined(true);
  };

  /** Joining drops what is unsent, and it would be missing from the user's own family when he comes back to that. */
  const sendAndJoin = async () => {
    setRefused(null);
    if (await sendUnsentChanges(store)) await join();
    else setAsksToLose(true);
  };

  const sendAndJoinOnce = () => inBackground(() => run('accept', sendAndJoin));

  const askAndJoin = async () => {
    // What would stay behind may still be on its way here.
    await catchUp(store);
    const left = findWhatStaysBehind(store());
    if (left.length > 0) setStaysBehind(left);
    else await sendAndJoin();
  };

  const ofToken = (finding: InviteFinding | null) => (finding?.token === token ? finding : null);
  const finding = ofToken(refused) ?? ofToken(previewed);
  return {
    text,
    setText,
    token,
    isSignedIn: accessToken !== null,
    isAccepting: running !== null,
    isLoading: token !== '' && !ofToken(previewed),
    preview: ofToken(previewed)?.preview ?? null,
    refusal: finding?.refusal ?? null,
    error: finding?.error ?? null,
    /** The user's changes could not be sent: he may join without them. */
    asksToLose,
    /** What the user would leave without reminders: he is asked first. */
    staysBehind,

    handleAccept() {
      if (!token) {
        // The button is off by then, but not the keyboard's key.
        setRefused({ token, preview: null, refusal: null, error: (t) => t('invite.errors.invalidCode') });
        return;
      }
      if (accessToken) {
        inBackground(() => run('accept', askAndJoin));
        return;
      }
      leaveOnce(() => {
        bringInvite(store(), token);
        router.replace('/(auth)/welcome');
      });
    },

    joinWithoutThem() {
      setStaysBehind([]);
      sendAndJoinOnce();
    },

    stayWithThem: () => setStaysBehind([]),

    joinAnyway() {
      setAsksToLose(false);
      inBackground(() => run('accept', join));
    },

    keepChanges: () => setAsksToLose(false),

    enterAnotherCode() {
      setText('');
      setRefused(null);
    },

    /** For whoever belongs to the family already. */
    openOwnFamily() {
      store().setPendingInviteToken(null);
      openFamily();
    },

    goToFamily() {
      putInviteAside(store());
      openFamily();
    },

    close() {
      leaveOnce(() => {
        if (accessToken) putInviteAside(store());
        else store().setPendingInviteToken(null);
        const isUsed = store().authMode !== 'unauthenticated';
        safeGoBack(router, isUsed ? '/(tabs)/family' : '/(auth)/welcome');
      });
    },
  };
}

export type FamilyInvite = ReturnType<typeof useFamilyInvite>;
