import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroupLabel, useTheme } from '@/design';
import type { FamilyMember } from '@/domain/records/member';
import { openScreen } from '@/shell/navigation/openScreen';
import { FamilyEmptyState } from '@/shell/sync/FamilyEmptyState';
import { type FamilyView, groupMembers } from './familyView';
import { MemberRow } from './MemberRow';

interface MembersColumnProps {
  family: FamilyView;
  /** Absent where a press opens the member's page instead of selecting him. */
  selectedId?: string;
  onPressMember: (member: FamilyMember) => void;
  /** Stands below the members. */
  sharedAccess: ReactNode;
}

export function MembersColumn({ family, selectedId, onPressMember, sharedAccess }: MembersColumnProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const { adults, children, pets } = groupMembers(family.members);
  const row = (member: FamilyMember) => (
    <MemberRow
      key={member.id}
      member={member}
      family={family}
      selected={selectedId === undefined ? undefined : member.id === selectedId}
      onPress={onPressMember}
    />
  );
  return (
    <View style={{ gap: spacing.lg }}>
      <Section title={t('tab.sections.adults')}>{adults.map(row)}</Section>
      {children.length > 0 && <Section title={t('tab.sections.children')}>{children.map(row)}</Section>}
      <Section title={t('tab.sections.pets')}>
        {pets.length > 0 ? (
          pets.map(row)
        ) : (
          <FamilyEmptyState
            icon="fam-pet"
            title={t('tab.emptyPets.title')}
            description={t('tab.emptyPets.description')}
            actionLabel={t('tab.emptyPets.action')}
            onAction={() => openScreen({ pathname: '/family/member/new', params: { preset: 'pet' } })}
          />
        )}
      </Section>
      <Section title={t('tab.sections.sharedAccess')}>{sharedAccess}</Section>
    </View>
  );
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  const { spacing } = useTheme().theme;
  return (
    <View style={{ gap: spacing.sm }}>
      <SettingsGroupLabel title={title} />
      {children}
    </View>
  );
}
