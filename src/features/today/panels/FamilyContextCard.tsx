/*
 * Lists the active members with one line each on how the chosen day stands for them. The slots are
 * narrowed to that day once, then summarizeMemberDay turns them into a MemberDay for each member.
 * The row only translates this result into a text and a colour, so the rules for what counts as
 * missed, next or private are not decided here.
 */
import { StyleSheet, Text, View } from 'react-native';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { type Translate, useAppTranslation } from '@/core/useAppTranslation';
import { Card, type Palette, useTheme } from '@/design';
import type { CoursesById } from '@/domain/intakes/dayProgress';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { Course, IntakeSlot } from '@/domain/records/course';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { type MemberDay, slotsOnDate, summarizeMemberDay } from './memberDay';

const AVATAR_SIZE = 32;

export interface FamilyContextCardProps {
  /**
   * Changes the title only; the rows are the same either way.
   */
  isExpanded: boolean;
  activeMembers: readonly FamilyMember[];
  /**
   * The one who looks, not the one a row is about. It goes into each summary along with the
   * courses.
   */
  currentUser: FamilyMember | undefined;
  medications: readonly Course[];
  medsById: CoursesById;
  /** All slots of the family. */
  intakeSlots: readonly IntakeSlot[];
  selectedDateIso: string;
  memberNameDisplayMode: MemberNameDisplayMode;
}

/** Shows how the day stands for each member, whatever the screen's focus is. */
export function FamilyContextCard({
  isExpanded,
  activeMembers,
  intakeSlots,
  selectedDateIso,
  memberNameDisplayMode,
  currentUser,
  medications,
  medsById,
}: FamilyContextCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  // Done before the loop, so the slots of the whole family are gone through once for the date and
  // not again for each member.
  const slotsOfDay = slotsOnDate(intakeSlots, selectedDateIso);
  const view = { currentUser, medications, medsById };
  return (
    <Card testID="family-context" style={{ gap: spacing.md }}>
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
        {t(isExpanded ? 'sidePanels.familyContext.titleExpanded' : 'sidePanels.familyContext.titleCompact')}
      </Text>
      {activeMembers.map((member) => (
        <MemberRow
          key={member.id}
          member={member}
          day={summarizeMemberDay(member, slotsOfDay, view)}
          memberNameDisplayMode={memberNameDisplayMode}
        />
      ))}
    </Card>
  );
}

interface MemberRowProps {
  member: FamilyMember;
  day: MemberDay;
  memberNameDisplayMode: MemberNameDisplayMode;
}

function MemberRow({ member, day, memberNameDisplayMode }: MemberRowProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  // With a name in the row, the avatar is hidden from screen readers so the member isn't announced
  // twice. In AVATAR_ONLY mode it is all that tells who is meant, so it stays readable. The name's
  // Text is then empty but still there, as its growth pushes the day to the end of the row.
  const isNamed = memberNameDisplayMode !== 'AVATAR_ONLY';
  return (
    <View style={[styles.row, { gap: spacing.sm }]}>
      <View aria-hidden={isNamed}>
        <MemberAvatar member={member} size={AVATAR_SIZE} />
      </View>
      <View style={[styles.texts, { columnGap: spacing.sm }]}>
        <Text style={[typography.bodyMd, styles.name, { color: colors.onSurface }]}>
          {isNamed && formatMemberDisplayName(member, memberNameDisplayMode)}
        </Text>
        <Text style={[typography.labelLg, typography.tabular, styles.day, { color: dayColor(day, colors) }]}>
          {describeDay(day, t)}
        </Text>
      </View>
    </View>
  );
}

/**
 * Only a missed intake and a fully taken day stand out; private, next and figures share the quiet
 * colour.
 */
function dayColor(day: MemberDay, colors: Palette): string {
  if (day.kind === 'missed') return colors.error;
  return day.kind === 'allTaken' ? colors.success : colors.onSurfaceVariant;
}

/**
 * Each kind carries its own fields, which TypeScript allows only inside its case. Without a
 * default, a new kind is reported by a strict type check until it has a text here. With 2 of 5
 * taken, 'figures' gives "2/5".
 */
function describeDay(day: MemberDay, t: Translate<'today'>): string {
  switch (day.kind) {
    case 'private':
      return t('sidePanels.familyContext.privateMode');
    case 'missed':
      return t('sidePanels.familyContext.missedCount', { count: day.count });
    case 'allTaken':
      return t('sidePanels.familyContext.allTaken', { taken: day.taken, total: day.total });
    case 'next':
      return t('sidePanels.familyContext.nextAt', { time: day.time });
    case 'figures':
      return `${day.taken}/${day.total}`;
  }
}

/**
 * The minWidth of 0 lets the texts get narrower than their content, so a long name wraps and
 * doesn't push beyond the card.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  name: { flexGrow: 1, flexShrink: 1 },
  day: { flexShrink: 1 },
});
