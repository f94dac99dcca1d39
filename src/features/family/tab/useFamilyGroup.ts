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
  const { overview, load, hold } = useFamilyOverview();
  const [familyError, setFamilyError] = useState<string | null>(null);
  const [isRefreshing, setIsRefreshing] = useState(false);
  const { running, run } = useSingleFlight<'invite'>();

  const isFocused = useIsFocused();
  const lastRefreshMs = useRef(0);
  const loadedWith = useRef<string | null>(null);
  const refreshWhenDue = useEffectEvent(() => {
    if (!accessToken) return;
    const isDue = isFocused && Date.now() - lastRefreshMs.current >= REFRESH_PAUSE_MS;
    if (isDue) {
      lastRefreshMs.current = Date.now();
      inBackground(store().syncNow);
    }
    if (isDue || accessToken !== loadedWith.current) inBackground(load);
    loadedWith.current = accessToken;
  });
  useEffect(() => refreshWhenDue(), [isFocused, accessToken]);

  const isShared = overview !== null && overview.members.length >= 2;
  useEffect(() => {
    if (isShared) inBackground(() => store().unlockAchievement('family_access_configured'));
  }, [isShared]);

  return {
    overview,
    familyError,
    isRefreshing,
    isInviting: running !== null,
    async refresh() {
      setIsRefreshing(true);
      await Promise.all([settled(() => store().syncNow()), settled(load)]);
      setIsRefreshing(false);
    },
    invite: () =>
      inBackground(() =>
        run('invite', async () => {
          setFamilyError(null);
          const error = await inviteToFamily(groupServices, {
            reload: load,
            messageOf: ({ inviteUrl: url, token }) =>
              tCore('invites.shareMessageGeneric', { ns: 'family', url, token }),
          });
          setFamilyError(error);
        }),
      ),
    /** The members here learn of their new roles with the next overview. */
    async transfer(target: TransferTarget): Promise<TransferOutcome> {
      const outcome = await transferOrganizer(groupServices, target);
      if (outcome.ok) {
        hold(outcome.overview);
        store().showToast(tCore('transfer.successToast', { ns: 'family' }));
      } else if (outcome.error) setFamilyError(outcome.error);
      return outcome;
    },
    acknowledge: (reminderId: string) =>
      inBackground(async () => {
        if (!accessTokenOf(store())) return;
        await store().ackFamilyReminderInInbox(reminderId);
        await load();
        store().showToast(tCore('tab.reminderAckToast', { ns: 'family' }));
      }),
  };
}

export type FamilyGroup = ReturnType<typeof useFamilyGroup>;
