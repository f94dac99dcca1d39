import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { tCore } from '@/core/texts';
import { inBackground, settled } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { inviteToFamily } from '../group/familyInvite';
import { groupServices } from '../group/groupServices';
import { type TransferOutcome, type TransferTarget, transferOrganizer } from '../group/transferOrganizer';
import { useFamilyOverview } from '../group/useFamilyOverview';

/** Coming back to the tab asks the server again only after this time. */
const REFRESH_PAUSE_MS = 6000;

const store = useKalvioStore.getState;

/** The server's family group on the family tab: what is known of it, and what can be done with it. */
export function useFamilyGroup() {
  const accessToken = useKalvioStore(accessTokenOf);
  const syncScopeId = useKalvioStore((state) => state.syncScopeId);
  const { cloudOverview, loadFamilyOverview, hold } = useFamilyOverview();
  const [familyError, setFamilyError] = useState<string | null>(null);
  const [isPullRefreshing, setIsPullRefreshing] = useState(false);
  const { running, run } = useSingleFlight<'invite'>();

  const isFocused = useIsFocused();
  const lastFocusRefreshMs = useRef(0);
  const loadedWith = useRef<string | null>(null);
  const refreshWhenDue = useEffectEvent(() => {
    if (!accessToken) return;
    const isDue = isFocused && Date.now() - lastFocusRefreshMs.current >= REFRESH_PAUSE_MS;
    if (isDue) {
      lastFocusRefreshMs.current = Date.now();
      inBackground(store().syncNow);
    }
    // A new scope means that the group has changed.
    const access = `${accessToken} ${syncScopeId}`;
    if (isDue || access !== loadedWith.current) inBackground(loadFamilyOverview);
    loadedWith.current = access;
  });
  useEffect(() => refreshWhenDue(), [isFocused, accessToken, syncScopeId]);

  const isShared = cloudOverview !== null && cloudOverview.members.length >= 2;
  useEffect(() => {
    if (isShared) inBackground(() => store().unlockAchievement('family_access_configured'));
  }, [isShared]);

  return {
    cloudOverview,
    familyError,
    isPullRefreshing,
    isCreatingInvite: running !== null,
    async refresh() {
      setIsPullRefreshing(true);
      await Promise.all([settled(() => store().syncNow()), settled(loadFamilyOverview)]);
      setIsPullRefreshing(false);
    },
    handleCreateInvite: () =>
      inBackground(() =>
        run('invite', async () => {
          setFamilyError(null);
          const error = await inviteToFamily(groupServices, {
            reload: loadFamilyOverview,
            messageOf: ({ inviteUrl: url, token }) =>
              tCore('invites.shareMessageGeneric', { ns: 'family', url, token }),
          });
          setFamilyError(error);
        }),
      ),
    /** The members here learn of their new roles with the next overview. */
    async handleTransferOrganizer(target: TransferTarget): Promise<TransferOutcome> {
      const outcome = await transferOrganizer(groupServices, target);
      if (outcome.ok) {
        hold(outcome.overview);
        store().showToast(tCore('transfer.successToast', { ns: 'family' }));
      } else if (outcome.error) setFamilyError(outcome.error);
      return outcome;
    },
    handleAckReminder: (reminderId: string) =>
      inBackground(async () => {
        if (!accessTokenOf(store())) return;
        await store().ackFamilyReminderInInbox(reminderId);
        await loadFamilyOverview();
        store().showToast(tCore('tab.reminderAckToast', { ns: 'family' }));
      }),
  };
}

export type FamilyGroup = ReturnType<typeof useFamilyGroup>;
