import { StyleSheet, Text, View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { FieldCaption } from '@/components/forms/FieldCaption';
import { Note } from '@/components/layout/Note';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Chip, ToggleSwitch, useTheme } from '@/design';
import { PACK_CYCLE_PRESETS } from '@/domain/cabinet/packPresets';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { PackCyclePreset } from '@/domain/records/enumerations';
import { useKalvioStore } from '@/store/useKalvioStore';
import { QuietAvatar } from '../QuietAvatar';
import { ChoicePair } from './ChoicePair';
import { EditorCard } from './EditorCard';
import { activeMembersOf, isPrivateOffered } from './editorFamily';
import type { EditorForm } from './editorForm';
import { applyCyclePreset, chooseOwner, countWholePacks, keepForOnePerson } from './formChanges';
import type { MedicineEditing } from './useMedicineEditor';

const OFFERED_PRESETS: readonly PackCyclePreset[] = [
  'NONE',
  'CONTINUOUS_28_24_4',
  'CYCLE_21_7',
  'CONTINUOUS_28_26_2',
];

/** Who may take the medicine, who sees it, and how its packs are counted. */
export function UsageCard(editing: MedicineEditing) {
  const { form, family, change } = editing;
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const isWholePacks = form.packAccountingMode === 'WHOLE_PACKS';
  return (
    <EditorCard
      title={t('edit.packRules.title')}
      beside={
        (form.exclusiveToOwner || isWholePacks) && (
          <Badge tone="primary" label={t('edit.packRules.individualBadge')} />
        )
      }
    >
      <View style={{ gap: spacing.sm }}>
        <FieldCaption>{t('edit.packRules.whoCanTake')}</FieldCaption>
        <ChoicePair
          label={t('edit.packRules.whoCanTake')}
          choices={[
            { value: false, label: t('edit.packRules.sharedForFamily') },
            { value: true, label: t('edit.packRules.onePersonOnly') },
          ]}
          selected={form.exclusiveToOwner}
          onSelect={(forOne) => change(forOne ? keepForOnePerson(form, family) : { exclusiveToOwner: false })}
        />
      </View>
      <OwnerChips {...editing} />
      {form.exclusiveToOwner && <Note icon="sys-security" text={t('edit.packRules.exclusiveNote')} />}
      {isPrivateOffered(form, family) && (
        <ToggleSwitch
          label={t('edit.packRules.privateToggleLabel')}
          subtitle={t(`edit.packRules.${privateToggleText(form)}`)}
          value={form.privateChosen}
          onValueChange={(privateChosen) => change({ privateChosen })}
          testID="medicine-private"
        />
      )}
      <View style={[styles.divider, { backgroundColor: colors.outlineVariant }]} />
      <View style={{ gap: spacing.sm }}>
        <FieldCaption>{t('edit.packRules.accountingModePrompt')}</FieldCaption>
        <ChoicePair
          label={t('edit.packRules.accountingModePrompt')}
          choices={[
            { value: 'UNITS', label: t('edit.packRules.byUnits') },
            {
              value: 'WHOLE_PACKS',
              label: t('edit.packRules.byWholePacks'),
              note: t('edit.packRules.onePackOneCourse'),
            },
          ]}
          selected={form.packAccountingMode}
          onSelect={(mode) =>
            change(mode === 'UNITS' ? { packAccountingMode: mode } : countWholePacks(form, family))
          }
        />
      </View>
      {isWholePacks && <CyclePresets {...editing} />}
    </EditorCard>
  );
}

function privateToggleText({ privateChosen, exclusiveToOwner }: EditorForm) {
  if (privateChosen) return 'privateToggleOn';
  return exclusiveToOwner ? 'privateToggleOff' : 'privateToggleOffShared';
}

function OwnerChips({ form, family, change }: MedicineEditing) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const nameMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  return (
    <View style={{ gap: spacing.sm }}>
      <FieldCaption>
        {t(
          form.exclusiveToOwner ? 'edit.packRules.ownerExclusivePrompt' : 'edit.packRules.ownerSharedPrompt',
        )}
      </FieldCaption>
      <View style={[styles.chips, { gap: spacing.sm }]}>
        {!form.exclusiveToOwner && (
          <Chip
            label={t('list.owner.sharedCabinet')}
            selected={form.chosenOwnerId === null}
            onPress={() => change({ chosenOwnerId: null })}
          />
        )}
        {activeMembersOf(family).map((member) => (
          <Chip
            key={member.id}
            leading={<QuietAvatar member={member} size={28} />}
            label={formatMemberDisplayName(member, nameMode, true)}
            selected={member.id === form.chosenOwnerId}
            onPress={() => change(chooseOwner(member.id, family))}
          />
        ))}
      </View>
    </View>
  );
}

function CyclePresets({ form, medicine, change }: MedicineEditing) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.sm }}>
      <ChoiceChips
        caption={t('edit.packRules.cyclePresetPrompt')}
        options={OFFERED_PRESETS.map((preset) => ({
          value: preset,
          label: PACK_CYCLE_PRESETS[preset].shortLabelRu,
        }))}
        isSelected={(preset) => preset === form.packCyclePreset}
        onSelect={(preset) => change(applyCyclePreset(preset, !medicine))}
      />
      <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
        {/* A newer version may have sent one that is not in the table. */}
        {PACK_CYCLE_PRESETS[form.packCyclePreset]?.descriptionRu}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
  divider: { height: StyleSheet.hairlineWidth },
});
