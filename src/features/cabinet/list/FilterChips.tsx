/*
 * Draws a row of chips of which one filter at a time is chosen. It keeps no selection: a chip is
 * marked when its value equals the filter it was given, and a press reports the chip's value
 * through onFilter.
 */
import { SidewaysRow } from '@/components/layout/SidewaysRow';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, useTheme } from '@/design';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { QuietAvatar } from '../QuietAvatar';
import type { CabinetListFilter } from './listMedicines';

interface FilterChipsProps {
  members: readonly FamilyMember[];
  nameMode: MemberNameDisplayMode;
  /**
   * A member's filter is "MEMBER:" and the id, such as "MEMBER:ben". listMedicines cuts the same
   * prefix off again, so both must change together.
   */
  filter: CabinetListFilter;
  onFilter: (filter: CabinetListFilter) => void;
}

/** Narrows the list to what needs looking after, to one member's medicines, or to the archive. */
export function FilterChips({ members, nameMode, filter, onFilter }: FilterChipsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  // Serves the chips whose label is a text key. Members' chips are built apart, since theirs is a
  // name.
  const chip = (value: CabinetListFilter, label: TextKey<'cabinet'>) => (
    <Chip label={t(label)} selected={filter === value} onPress={() => onFilter(value)} />
  );
  // The full name goes to screen readers, whatever nameMode makes of the visible label.
  return (
    <SidewaysRow
      contentContainerStyle={{ gap: spacing.sm, paddingHorizontal: spacing.lg, paddingVertical: 2 }}
    >
      {chip('ALL', 'list.filters.all')}
      {chip('LOW', 'list.filters.low')}
      {chip('EXPIRING', 'list.filters.expiring')}
      {members
        .filter((member) => !member.isArchived)
        .map((member) => (
          <Chip
            key={member.id}
            label={formatMemberDisplayName(member, nameMode)}
            accessibilityLabel={member.name}
            selected={filter === `MEMBER:${member.id}`}
            onPress={() => onFilter(`MEMBER:${member.id}`)}
            leading={<QuietAvatar member={member} size={nameMode === 'AVATAR_ONLY' ? 32 : 26} />}
          />
        ))}
      {chip('ARCHIVED', 'list.filters.archive')}
    </SidewaysRow>
  );
}
