import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { ChoiceTile } from '@/components/forms/ChoiceTile';
import { Note } from '@/components/layout/Note';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Avatar, Badge, Card, RadioButton, resolveMemberAvatarSource, useTheme } from '@/design';
import { getMemberVisibilityLabel } from '@/domain/members/access';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type {
  IntakeVisibility,
  MemberNameDisplayMode,
  RecordVisibility,
} from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';

interface WhoAndPrivacyStepProps {
  activeMembers: readonly FamilyMember[];
  memberId: string;
  selectedMember: FamilyMember | undefined;
  /** The one member for whom the linked medicine is reserved. */
  lockedOwnerMember: FamilyMember | undefined;
  isSelectedDependent: boolean;
  isSelectedSelf: boolean;
  selectedMemberProfileVis: IntakeVisibility;
  effectiveCoursePrivate: boolean;
  linkedCabinet: CabinetMedicine | undefined;
  memberNameDisplayMode: MemberNameDisplayMode;
  onSelectMember: (member: FamilyMember) => void;
  onSelectVisibility: (visibility: RecordVisibility) => void;
}

/** For whom the course is and, when it is the user's own, who sees it. */
export function WhoAndPrivacyStep({
  activeMembers,
  memberId,
  selectedMember,
  lockedOwnerMember,
  isSelectedDependent,
  isSelectedSelf,
  memberNameDisplayMode,
  onSelectMember,
  ...privacy
}: WhoAndPrivacyStepProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.md }}>
      {lockedOwnerMember && (
        <Note
          icon="sys-security"
          text={t('wizard.who.exclusiveLockBanner', {
            name: formatMemberDisplayName(lockedOwnerMember, memberNameDisplayMode, true),
          })}
        />
      )}
      <View role="radiogroup" style={{ gap: spacing.sm }}>
        {(lockedOwnerMember ? [lockedOwnerMember] : activeMembers).map((member) => (
          <MemberRow
            key={member.id}
            member={member}
            name={formatMemberDisplayName(member, memberNameDisplayMode, true) ?? member.name}
            selected={member.id === memberId}
            onSelect={() => onSelectMember(member)}
          />
        ))}
      </View>
      {selectedMember && isSelectedDependent && (
        <Note icon="fam-group" text={t('wizard.who.dependentInfo')} />
      )}
      {selectedMember && isSelectedSelf && !isSelectedDependent && <VisibilityCard {...privacy} />}
    </View>
  );
}

interface MemberRowProps {
  member: FamilyMember;
  name: string;
  selected: boolean;
  onSelect: () => void;
}

function MemberRow({ member, name, selected, onSelect }: MemberRowProps) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const role = t(`wizard.who.${roleWordOf(member)}`);
  return (
    <ChoiceTile
      label={`${name}, ${role}`}
      selected={selected}
      onSelect={onSelect}
      style={styles.member}
      testID={`wizard-member-${member.id}`}
    >
      <Avatar
        name={name}
        initials={member.initials}
        source={resolveMemberAvatarSource(member)}
        size={36}
        isPet={member.role === 'PET_NO_DEVICE'}
        bordered={false}
      />
      <Text style={[typography.titleSm, styles.name, { color: colors.onSurface }]}>{name}</Text>
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{role}</Text>
    </ChoiceTile>
  );
}

function roleWordOf({ role, isCurrentUser }: FamilyMember) {
  if (role === 'PET_NO_DEVICE') return 'rolePet';
  if (role === 'CHILD_NO_DEVICE') return 'roleChild';
  return isCurrentUser ? 'roleYou' : 'roleAdult';
}

type VisibilityCardProps = Pick<
  WhoAndPrivacyStepProps,
  'selectedMemberProfileVis' | 'effectiveCoursePrivate' | 'linkedCabinet' | 'onSelectVisibility'
>;

function VisibilityCard({
  selectedMemberProfileVis,
  effectiveCoursePrivate,
  linkedCabinet,
  onSelectVisibility,
}: VisibilityCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const description = () => {
    if (!effectiveCoursePrivate) {
      return t('wizard.who.descShared', {
        profileVisibility: getMemberVisibilityLabel(selectedMemberProfileVis, locale),
      });
    }
    const drawsOnShared = linkedCabinet && linkedCabinet.visibility !== 'PRIVATE';
    return t(drawsOnShared ? 'wizard.who.descPrivateSharedCab' : 'wizard.who.descPrivate');
  };
  return (
    <Card tone="low" style={{ gap: spacing.md }}>
      <View style={[styles.title, { gap: spacing.sm }]}>
        <DecorativeIcon
          name={effectiveCoursePrivate ? 'sys-security' : 'fam-group'}
          size={20}
          color={colors.primary}
        />
        <Text style={[typography.titleSm, styles.name, { color: colors.onSurface }]}>
          {t('wizard.who.visibilityTitle')}
        </Text>
        {effectiveCoursePrivate ? (
          <Badge tone="primary" label={t('wizard.who.onlyMe')} />
        ) : (
          <Badge label={t('wizard.who.family')} />
        )}
      </View>
      {/* Side by side, the second mark would stand right after the first label and read as its own. */}
      <View role="radiogroup" style={{ gap: spacing.xs }}>
        <RadioButton
          icon="sys-security"
          label={t('wizard.who.onlyMe')}
          selected={effectiveCoursePrivate}
          onSelect={() => onSelectVisibility('PRIVATE')}
        />
        <RadioButton
          icon="fam-group"
          label={t('wizard.who.familyToo')}
          selected={!effectiveCoursePrivate}
          onSelect={() => onSelectVisibility('SHARED')}
        />
      </View>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{description()}</Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  member: { flexWrap: 'wrap', minHeight: 56 },
  name: restOfRow(100),
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
});
