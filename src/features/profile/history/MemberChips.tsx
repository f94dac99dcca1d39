import { StyleSheet, View } from 'react-native';
import { SidewaysRow } from '@/components/layout/SidewaysRow';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, useTheme } from '@/design';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { FamilyMember } from '@/domain/records/member';
import { useKalvioStore } from '@/store/useKalvioStore';

interface MemberChipsProps {
  members: readonly FamilyMember[];
  selectedId: string | null;
  onSelect: (memberId: string | null) => void;
  isWide: boolean;
}

/** Chooses whose intakes are shown. */
export function MemberChips({ members, selectedId, onSelect, isWide }: MemberChipsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const displayMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const chips = (
    <>
      <Chip label={t('history.allFamily')} selected={selectedId === null} onPress={() => onSelect(null)} />
      {members.map((member) => (
        <Chip
          key={member.id}
          label={formatMemberDisplayName(member, displayMode)}
          accessibilityLabel={member.name}
          selected={selectedId === member.id}
          onPress={() => onSelect(member.id)}
          leading={
            <MemberAvatar member={member} size={displayMode === 'AVATAR_ONLY' ? 32 : 26} bordered={false} />
          }
        />
      ))}
    </>
  );
  // A mouse cannot scroll to the side.
  if (isWide) return <View style={[styles.wrapping, { gap: spacing.sm }]}>{chips}</View>;
  return (
    <SidewaysRow
      // The chips' shadows reach out of their line.
      style={{ marginHorizontal: -spacing.lg, marginVertical: -spacing.sm }}
      contentContainerStyle={{ gap: spacing.sm, paddingHorizontal: spacing.lg, paddingVertical: spacing.sm }}
    >
      {chips}
    </SidewaysRow>
  );
}

const styles = StyleSheet.create({ wrapping: { flexDirection: 'row', flexWrap: 'wrap' } });
