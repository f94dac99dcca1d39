import type { TodayFocusConfig } from '@/domain/records/todayFocus';

/** Starts the sheet from what holds now, so that a first change adds to it or takes from it. */
export function openFocusDraft(
  focus: TodayFocusConfig,
  focusMemberIds: readonly string[],
  viewerId: string | undefined,
): TodayFocusConfig {
  if (focus.preset === 'CUSTOM') return focus;
  return { preset: focus.preset, customMemberIds: withoutViewer(focusMemberIds, viewerId) };
}

/** Adds or removes a member. Whatever was drafted turns into an equal choice of one's own first. */
export function toggleDraftMember(
  draft: TodayFocusConfig,
  resolvedIds: readonly string[],
  viewerId: string | undefined,
  memberId: string,
): TodayFocusConfig {
  const chosen = draft.preset === 'CUSTOM' ? draft.customMemberIds : withoutViewer(resolvedIds, viewerId);
  return {
    preset: 'CUSTOM',
    customMemberIds: chosen.includes(memberId)
      ? chosen.filter((id) => id !== memberId)
      : [...chosen, memberId],
  };
}

function withoutViewer(memberIds: readonly string[], viewerId: string | undefined): string[] {
  return memberIds.filter((id) => id !== viewerId);
}
