/*
 * Draws the sideways row of filters over the day: the focus pill first, then a chip for oneself,
 * one for each supervised member and, behind a divider, one for each adult whose data is only
 * viewed. The bar keeps no state. What looks selected follows from todayQuickFilter, and a press
 * reports the wanted filter through onSelectFilter, so nothing changes until the parent passes the
 * new value back. Changing who belongs to the focus is left to the sheet, which onOpenFocusSheet
 * asks for.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { SidewaysRow } from '@/components/layout/SidewaysRow';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, useTheme } from '@/design';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import type { TodayQuickFilter } from '@/domain/records/todayFocus';

export interface TodayFocusBarProps {
  activeMembersCount: number;
  /**
   * Holds 'FOCUS', 'ONLY_ME' or the id of a member. As it is one value, choosing a chip also
   * deselects the pill, and the other way round.
   */
  todayQuickFilter: TodayQuickFilter;
  focusMembers: readonly FamilyMember[];
  /**
   * The viewer is expected to be among these: a single id is labelled as only oneself, both here
   * and in the pill.
   */
  focusMemberIds: readonly string[];
  supervisedMembers: readonly FamilyMember[];
  viewOnlyAdults: readonly FamilyMember[];
  memberNameDisplayMode: MemberNameDisplayMode;
  onSelectFilter: (filter: TodayQuickFilter) => void;
  onOpenFocusSheet: () => void;
}

/** Narrows the day to one's own intakes or to one member's, for a moment. */
export function TodayFocusBar(props: TodayFocusBarProps) {
  const { activeMembersCount, todayQuickFilter, focusMemberIds, supervisedMembers, viewOnlyAdults } = props;
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  // With one active member there is nobody to choose between. The return stands below the hooks
  // because React needs the same hooks to run at each render, and the count may change while the
  // bar is mounted.
  if (activeMembersCount <= 1) return null;
  // What both groups of member chips share. Only the spoken label differs, so each call adds its
  // own: the plain name for supervised members, a phrase about the shared view for the other
  // adults.
  const chipFor = (member: FamilyMember) => ({
    member,
    selected: todayQuickFilter === member.id,
    displayMode: props.memberNameDisplayMode,
    onSelect: props.onSelectFilter,
  });
  // The chip for oneself needs a focus of two or more. With one id the pill already carries that
  // same label, and the chip would repeat it.
  return (
    <SidewaysRow contentContainerStyle={[styles.row, { gap: spacing.sm }]}>
      <FocusPill {...props} />
      {focusMemberIds.length > 1 && (
        <Chip
          testID="member-filter-only-me"
          label={t('focusBar.onlyMe')}
          selected={todayQuickFilter === 'ONLY_ME'}
          onPress={() => props.onSelectFilter('ONLY_ME')}
        />
      )}
      {supervisedMembers.map((member) => (
        <MemberChip key={member.id} {...chipFor(member)} accessibilityLabel={member.name} />
      ))}
      {viewOnlyAdults.length > 0 && (
        <View style={[styles.divider, { backgroundColor: colors.outlineVariant }]} />
      )}
      {viewOnlyAdults.map((member) => (
        <MemberChip
          key={member.id}
          {...chipFor(member)}
          accessibilityLabel={t('focusBar.sharedViewA11y', { name: member.name })}
        />
      ))}
    </SidewaysRow>
  );
}

/** Two buttons in one pill: choosing the focus, and changing whom it holds. */
function FocusPill({
  todayQuickFilter,
  focusMembers,
  focusMemberIds,
  onSelectFilter,
  onOpenFocusSheet,
}: TodayFocusBarProps) {
  const { colors, componentSizes, elevation, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  // Decides what the larger button does. While another filter is active, a press selects the
  // focus; once it is selected, a further press opens the sheet. The smaller button opens the
  // sheet in both cases.
  const selected = todayQuickFilter === 'FOCUS';
  const color = selected ? colors.onPrimary : colors.onSurface;
  // Counted from the ids, not from the avatars, of which at most three are drawn. Five ids with
  // five members give three avatars and a label with the count 5; one id gives the label for only
  // oneself.
  const count = focusMemberIds.length;
  return (
    <View
      style={[
        styles.pill,
        {
          height: componentSizes.touchMin,
          borderRadius: radius.full,
          backgroundColor: selected ? colors.primary : colors.glass.cardFill,
          borderColor: selected ? colors.primary : colors.glass.rimBorder,
        },
        selected && elevation.sm,
      ]}
    >
      <PressArea
        style={[styles.pillButton, { borderRadius: radius.full }]}
        testID="today-focus-pill"
        aria-label={t('focusBar.configureA11y')}
        aria-current={selected}
        onPress={() => (selected ? onOpenFocusSheet() : onSelectFilter('FOCUS'))}
      >
        <View style={styles.avatars}>
          {focusMembers.slice(0, 3).map((member, index) => (
            <View
              key={member.id}
              style={[
                styles.avatarRing,
                { borderColor: selected ? colors.primary : 'transparent' },
                index > 0 && styles.overlapping,
              ]}
            >
              <MemberAvatar member={member} size={22} bordered={false} />
            </View>
          ))}
        </View>
        <Text style={[typography.labelLg, styles.pillLabel, { color }]}>
          {count > 1 ? t('focusBar.myFocusCount', { count }) : t('focusBar.onlyMe')}
        </Text>
      </PressArea>
      <PressArea
        style={[styles.pillButton, { borderRadius: radius.full }]}
        testID="today-focus-settings-btn"
        aria-label={t('focusBar.customizeMembersA11y')}
        onPress={onOpenFocusSheet}
      >
        <DecorativeIcon name="sys-filter" size={18} color={color} appearance="glyph" />
      </PressArea>
    </View>
  );
}

interface MemberChipProps {
  member: FamilyMember;
  selected: boolean;
  displayMode: MemberNameDisplayMode;
  accessibilityLabel: string;
  onSelect: (memberId: string) => void;
}

/**
 * The id goes out as the filter itself, which is why chipFor can compare todayQuickFilter with
 * member.id. The avatar grows from 26 to 32 when the display mode is AVATAR_ONLY.
 */
function MemberChip({ member, selected, displayMode, accessibilityLabel, onSelect }: MemberChipProps) {
  return (
    <Chip
      testID={`member-filter-${member.id}`}
      label={formatMemberDisplayName(member, displayMode)}
      accessibilityLabel={accessibilityLabel}
      selected={selected}
      onPress={() => onSelect(member.id)}
      leading={
        <MemberAvatar member={member} size={displayMode === 'AVATAR_ONLY' ? 32 : 26} bordered={false} />
      }
    />
  );
}

/**
 * Avatars in the pill overlap by 10. The ring around each takes the pill's colour when it is
 * selected, which sets them apart; otherwise it is transparent but keeps its width, so selecting
 * shifts nothing.
 */
const styles = StyleSheet.create({
  row: { alignItems: 'center', paddingVertical: 2 },
  pill: { flexDirection: 'row', alignItems: 'center', borderWidth: 1 },
  pillButton: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 10,
  },
  pillLabel: { fontWeight: '600' },
  avatars: { flexDirection: 'row' },
  avatarRing: { borderWidth: 1.5, borderRadius: 999 },
  overlapping: { marginLeft: -10 },
  divider: { width: 1, height: 24 },
});
