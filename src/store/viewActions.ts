import { nowTimeHHmm, todayIso } from '@/core/dates';
import { extractFamilyInviteToken } from '@/domain/cabinet/codes';
import { inBackground } from './inBackground';
import {
  awaitedMomentOf,
  isOvertaken,
  isStillDue,
  keepingBanners,
  queueingBanner,
  showingBanner,
} from './reminders/liveBanner';
import type { StoreContext } from './storeContext';
import { accountKeyFor, PENDING_INVITE_PREF_KEY, todayFocusPrefKey, wakingDayIso } from './storeHelpers';
import type { SessionActions, ViewActions } from './storeState';

const TOAST_MS = 4200;
/** Whoever comes back later than this has forgotten that he was looking at another day. */
const LOOK_MS = 60 * 60_000;

export function createViewActions({
  get,
  set,
  subscribe,
  secureStorage,
}: StoreContext): ViewActions & Pick<SessionActions, 'setPendingInviteToken'> {
  let toastTimer: ReturnType<typeof setTimeout> | undefined;
  let dateChosenAtMs = 0;

  function keepBanners(isWanted: (slotId: string) => boolean): void {
    const kept = keepingBanners(get(), isWanted);
    if (kept) set(kept);
  }

  // Here and not in each action: a mark also arrives from another phone, by several roads.
  subscribe(({ snapshot }, previous) => {
    if (snapshot !== previous.snapshot) keepBanners((id) => isStillDue(id, previous.snapshot, snapshot));
  });

  return {
    setLiveIntakeBanner: (banner) => set((state) => showingBanner(state, banner)),
    queueLiveIntakeBanner: (banner) => set((state) => queueingBanner(state, banner)),
    setFeedbackModalOpen: (open) => set({ feedbackModalOpen: open }),

    setPendingInviteToken(text) {
      const token = extractFamilyInviteToken(text ?? '') || null;
      set({ pendingInviteToken: token });
      inBackground(() => secureStorage.savePreference(PENDING_INVITE_PREF_KEY, token ?? ''));
    },

    setSelectedDate(dateIso) {
      dateChosenAtMs = Date.now();
      set({ selectedDateIso: dateIso, selectedDateChosenOnIso: todayIso() });
      get().ensureSlotsForDate(dateIso);
    },

    catchUpWithToday() {
      const today = todayIso();
      const { selectedDateIso, selectedDateChosenOnIso, snapshot } = get();
      const isForgotten =
        Date.now() - dateChosenAtMs >= LOOK_MS || wakingDayIso(dateChosenAtMs) !== wakingDayIso();
      if (selectedDateChosenOnIso !== today || (selectedDateIso !== today && isForgotten)) {
        // Another day, or that of one member, would be taken for today's, and its doses marked.
        set({ selectedDateIso: today, selectedDateChosenOnIso: today });
        get().setTodayQuickFilter('FOCUS');
      }
      const now = { dateIso: today, timeHHmm: nowTimeHHmm() };
      // Last evening's banner would be taken for this morning's, and this morning's for the dose that rang meanwhile.
      keepBanners(
        (slotId) =>
          (awaitedMomentOf(snapshot, slotId)?.dateIso ?? today) >= wakingDayIso() &&
          !isOvertaken(snapshot, slotId, now),
      );
    },

    setSelectedMemberFilter: (memberId) =>
      set({ selectedMemberFilterId: memberId, todayQuickFilter: memberId ?? 'FOCUS' }),

    async setTodayFocusConfig(config) {
      await secureStorage.savePreference(todayFocusPrefKey(accountKeyFor(get())), JSON.stringify(config));
      set({ todayFocus: config, todayQuickFilter: 'FOCUS', selectedMemberFilterId: null });
    },

    setTodayQuickFilter(filter) {
      const isMember = filter !== 'FOCUS' && filter !== 'ONLY_ME';
      set({ todayQuickFilter: filter, selectedMemberFilterId: isMember ? filter : null });
    },

    dismissAchievementModal: () => set({ recentUnlockedAchievement: null }),
    clearTakenAnimation: () => set({ lastTakenAnimation: null }),

    showToast(message, undoSlotId = null) {
      clearTimeout(toastTimer);
      set({ toastMessage: message, lastUndoSlotId: undoSlotId });
      if (message) {
        toastTimer = setTimeout(() => set({ toastMessage: null, lastUndoSlotId: null }), TOAST_MS);
      }
    },
  };
}
