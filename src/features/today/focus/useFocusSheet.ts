/*
 * Holds the draft behind the focus sheet and hands out a function to open it and the props to draw
 * it. Opening copies the stored focus into the draft, edits replace the draft, and applying writes
 * it to the store. The resolved ids are worked out anew at each render, so switches and count
 * follow the draft.
 */
import { useState } from 'react';
import { tCore } from '@/core/texts';
import { resolveTodayFocusMemberIds } from '@/domain/members/access';
import type { Course } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import type { TodayFocusConfig } from '@/domain/records/todayFocus';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { openPrivacy } from '../todayActions';
import { openFocusDraft, toggleDraftMember } from './focusDraft';

interface FocusSheetInput {
  currentUser: FamilyMember | undefined;
  members: readonly FamilyMember[];
  medications: readonly Course[];
  focusMemberIds: readonly string[];
}

/** The choice of whom to follow, from opening the sheet to applying it. Closing it drops the draft. */
export function useFocusSheet({ currentUser, members, medications, focusMemberIds }: FocusSheetInput) {
  const todayFocus = useKalvioStore((state) => state.todayFocus);
  const [visible, setVisible] = useState(false);
  const [draft, setDraft] = useState<TodayFocusConfig>(todayFocus);
  const [applying, setApplying] = useState(false);
  const draftResolvedIds = resolveTodayFocusMemberIds(currentUser, members, draft, medications);
  const close = () => setVisible(false);

  async function apply() {
    if (applying) return;
    const { setTodayFocusConfig, showToast } = useKalvioStore.getState();
    setApplying(true);
    // A failed save clears the busy mark but skips the lines below: the sheet stays open with its
    // draft, and no toast claims success.
    await setTodayFocusConfig(draft).finally(() => setApplying(false));
    close();
    const count = draftResolvedIds.length;
    showToast(
      count === 1
        ? tCore('focus.toastOnlyMe', { ns: 'today' })
        : tCore('focus.toastUpdated', { ns: 'today', count }),
    );
  }

  return {
    open() {
      setDraft(openFocusDraft(todayFocus, focusMemberIds, currentUser?.id));
      setVisible(true);
    },
    sheet: {
      visible,
      draftPreset: draft.preset,
      draftResolvedIds,
      applying,
      // Only the preset changes. The drafted ids stay, so a later switch to CUSTOM finds them.
      onSelectPreset: (preset: TodayFocusConfig['preset']) => setDraft({ ...draft, preset }),
      onToggleMember: (memberId: string) =>
        setDraft(toggleDraftMember(draft, draftResolvedIds, currentUser?.id, memberId)),
      onApply: () => inBackground(apply),
      onOpenPrivacy() {
        close();
        openPrivacy();
      },
      onClose: close,
    },
  };
}
