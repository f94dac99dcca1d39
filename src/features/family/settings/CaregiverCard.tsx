/*
 * Shows a dependent member with a chip for each possible caregiver, selected where that person may
 * care for the dependent. A press does not change the card itself: it reads the store afresh,
 * works out the new caregivers and saves them, and the chips follow when new members arrive
 * through the props. Organizers are marked as such in their chip, and pressing it only brings up
 * an explanation.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { tCore } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, Chip, resolvePetSpeciesIcon, useTheme } from '@/design';
import { canUserCareForDependent } from '@/domain/members/access';
import { firstWord } from '@/domain/members/firstWord';
import { getRoleLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { listCaregiverCandidates, toggleCaregiver } from './caregivers';

interface CaregiverCardProps {
  dependent: FamilyMember;
  candidates: readonly FamilyMember[];
  /**
   * When false, the chips get no press handler and merely show who cares for the dependent.
   */
  canChange: boolean;
}

/** Who cares for one dependent member. */
export function CaregiverCard({ dependent, candidates, canChange }: CaregiverCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  // Pets are described by their species, or by the general word for a pet when none is recorded,
  // and get a species icon. Other dependents are described by their role.
  const isPet = dependent.role === 'PET_NO_DEVICE';
  return (
    <Card style={{ gap: spacing.md, padding: spacing.md }}>
      <View style={[styles.line, { gap: spacing.md }]}>
        <View aria-hidden>
          <MemberAvatar member={dependent} />
        </View>
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>{dependent.name}</Text>
          <View style={[styles.line, { gap: spacing.xs }]}>
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
              {isPet
                ? trimmed(dependent.petMeta?.species) || t('common.pet')
                : getRoleLabel(dependent.role, locale)}
            </Text>
            {isPet && <DecorativeIcon name={resolvePetSpeciesIcon(dependent)} size={18} appearance="3d" />}
          </View>
        </View>
      </View>
      <View
        role="group"
        aria-label={`${t('settings.caregivers.title')}: ${dependent.name}`}
        style={[styles.chips, { gap: spacing.sm }]}
      >
        {candidates.map((candidate) => (
          <Chip
            key={candidate.id}
            label={
              candidate.role === 'ORGANIZER'
                ? `${firstWord(candidate.name)} · ${t('settings.caregivers.orgShort')}`
                : firstWord(candidate.name)
            }
            selected={canUserCareForDependent(candidate, dependent)}
            onPress={canChange ? () => handleToggleCaregiver(dependent.id, candidate) : undefined}
            testID={`caregiver-${dependent.id}-${candidate.id}`}
          />
        ))}
      </View>
    </Card>
  );
}

/** Presses may follow faster than the screen is drawn, so each goes by the family as it is then. */
function handleToggleCaregiver(dependentId: string, candidate: FamilyMember): void {
  // Taken at the moment of the press. With the members from the last drawing, a second quick press
  // would start from the old caregivers and undo the first.
  const { snapshot, setDependentCaregivers, showToast } = useKalvioStore.getState();
  // Organizers count as caregivers in any case, so there is nothing to switch and this ends before
  // a save.
  if (candidate.role === 'ORGANIZER') {
    showToast(tCore('settings.toasts.organizerAlwaysCaregiver', { ns: 'family' }));
    return;
  }
  // The member may have gone since the card was drawn, and then the press has no effect.
  const dependent = snapshot.members.find(({ id }) => id === dependentId);
  if (!dependent) return;
  // The candidates are listed again from the same snapshot, so that the dependent and the list fit
  // together. Only the pressed candidate still comes from the drawn card.
  const caregivers = toggleCaregiver(dependent, candidate, listCaregiverCandidates(snapshot.members));
  startSaving(() => setDependentCaregivers(dependentId, caregivers));
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
});
