import { todayIso } from '@/core/dates';
import { extractFamilyInviteToken } from '@/domain/codes';
import { inBackground } from './inBackground';
import type { StoreContext } from './storeContext';
import { accountKeyFor, PENDING_INVITE_PREF_KEY, todayFocusPrefKey } from './storeHelpers';
import type { SessionActions, ViewActions } from './storeState';

const TOAST_MS = 4200;

export function createViewActions({
  get,
  set,
  secureStorage,
}: StoreContext): ViewActions & Pick<SessionActions, 'setPendingInviteToken'> {
  let toastTimer: ReturnType<typeof setTimeout> | undefined;

  return {
    setLiveIntakeBanner: (banner) => set({ liveIntakeBanner: banner }),
    setFeedbackModalOpen: (open) => set({ feedbackModalOpen: open }),

    setPendingInviteToken(text) {
      const token = extractFamilyInviteToken(text ?? '') || null;
      set({ pendingInviteToken: token });
      inBackground(() => secureStorage.savePreference(PENDING_INVITE_PREF_KEY, token ?? ''));
    },

    setSelectedDate(dateIso) {
      set({ selectedDateIso: dateIso, selectedDateChosenOnIso: todayIso() });
      get().ensureSlotsForDate(dateIso);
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
