import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, getPetSpeciesShortLabel, isCatMember, useTheme } from '@/design';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import { ownName } from '../ownName';
import { petIcon } from '../pet/PetPortrait';

/** The member's name, which says whose device this is, and a pet's species. */
export function MemberNameLine({ member, style }: { member: FamilyMember; style: TextStyle }) {
  const { colors, spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const species = () =>
    trimmed(member.petMeta?.species) ||
    (isCatMember(member) ? getPetSpeciesShortLabel('cat', locale) : t('common.pet'));
  return (
    <View style={[styles.line, { columnGap: spacing.sm }]}>
      <Text style={[style, styles.name, { color: colors.onSurface }]}>
        {member.isCurrentUser ? ownName(member.name, locale) : member.name}
      </Text>
      {member.role === 'PET_NO_DEVICE' && <Badge tone="warning" icon={petIcon(member)} label={species()} />}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', rowGap: 2 },
  name: { flexShrink: 1, maxWidth: '100%' },
});
