import { useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { FieldCaption } from '@/components/forms/FieldCaption';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { formatDecimalLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import {
  Banner,
  BottomSheet,
  Button,
  Chip,
  DatePickerField,
  getLocalizedPetSpeciesOptions,
  TextInputField,
  useTheme,
} from '@/design';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import type { FamilyMember } from '@/domain/records/member';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { applyPetEdit, greatestWeightRule, type PetEdit, petEditOf, targetWeightFault } from './petEdit';

interface PetEditSheetProps {
  pet: FamilyMember;
  visible: boolean;
  onClose: () => void;
  onArchive: () => void;
}

export function PetEditSheet({ visible, ...sheet }: PetEditSheetProps) {
  const { t } = useAppTranslation('family');
  return (
    <BottomSheet visible={visible} title={t('pet.editSheet.title')} onClose={sheet.onClose}>
      <PetEditForm {...sheet} />
    </BottomSheet>
  );
}

/** It exists only while the sheet is open, and so begins with the pet as it is each time. */
function PetEditForm({ pet, onClose, onArchive }: Omit<PetEditSheetProps, 'visible'>) {
  const { t, locale } = useAppTranslation('family');
  const [edit, setEdit] = useState(() => petEditOf(pet, locale));
  const [isNameMissing, setIsNameMissing] = useState(false);
  const [failure, setFailure] = useState<string | null>(null);
  const { running, run } = useSingleFlight<'save'>();
  const nameInput = useRef<TextInput>(null);
  const change = (changed: Partial<PetEdit>) => setEdit((present) => ({ ...present, ...changed }));

  async function save() {
    const { updateMember, showToast } = useKalvioStore.getState();
    const edited = applyPetEdit(pet, edit, locale);
    const isSaved = await updateMember(edited);
    // Also after a refusal, whose reason the sheet would hide.
    onClose();
    if (isSaved) showToast(t('pet.toasts.profileUpdated', { name: edited.name }));
  }
  const handleSavePetEdit = () => {
    const isNamed = edit.name.trim() !== '';
    setIsNameMissing(!isNamed);
    setFailure(null);
    // The button stands far below the name, and right below the weights, which say what is wrong with them.
    if (!isNamed) nameInput.current?.focus();
    else if (!targetWeightFault(edit)) startSaving(() => run('save', save), setFailure);
  };

  return (
    <>
      <TextInputField
        ref={nameInput}
        label={t('pet.fields.nameLabel')}
        placeholder={t('pet.fields.namePlaceholderEdit')}
        value={edit.name}
        onChangeText={(name) => {
          change({ name });
          setIsNameMissing(false);
        }}
        error={isNameMissing ? t('newMember.errors.enterPetName') : null}
        autoCapitalize="words"
        autoComplete="off"
        testID="pet-edit-name"
      />
      <SpeciesFields edit={edit} onChange={change} />
      <TextInputField
        label={t('pet.editSheet.breedOptionalLabel')}
        placeholder={t('pet.editSheet.breedPlaceholder')}
        value={edit.breed}
        onChangeText={(breed) => change({ breed })}
        testID="pet-edit-breed"
      />
      <DatePickerField
        optional
        label={t('pet.fields.birthDateLabel')}
        placeholder={t('common.notSpecifiedFem')}
        value={edit.birthDateIso}
        onChange={(birthDateIso) => change({ birthDateIso })}
      />
      <FieldPair>
        <TextInputField
          label={t('pet.fields.passportLabel')}
          placeholder={t('pet.fields.passportShortPlaceholder')}
          value={edit.passportNumber}
          onChangeText={(passportNumber) => change({ passportNumber })}
        />
        <TextInputField
          label={t('pet.fields.chipNumberLabel')}
          placeholder="6430941..."
          value={edit.chipNumber}
          onChangeText={(chipNumber) => change({ chipNumber })}
        />
      </FieldPair>
      <TextInputField
        label={t('pet.fields.clinicLabel')}
        placeholder={t('pet.editSheet.clinicPlaceholder')}
        value={edit.clinicName}
        onChangeText={(clinicName) => change({ clinicName })}
      />
      <FieldPair>
        <FigureField
          label={t('pet.editSheet.minWeightLabel')}
          placeholder={formatDecimalLocalized(4, 1, locale)}
          value={edit.leastWeight}
          rule={FIGURE_RULES.weight}
          optional
          onChangeText={(leastWeight) => change({ leastWeight })}
          testID="pet-edit-min-weight"
        />
        <FigureField
          label={t('pet.editSheet.maxWeightLabel')}
          placeholder={formatDecimalLocalized(5.5, 1, locale)}
          value={edit.greatestWeight}
          rule={greatestWeightRule(edit.leastWeight)}
          optional
          onChangeText={(greatestWeight) => change({ greatestWeight })}
          testID="pet-edit-max-weight"
        />
      </FieldPair>
      {failure && <Banner tone="error" title={failure} />}
      <Button
        fullWidth
        icon="sys-confirm"
        label={t('common.saveChanges')}
        loading={running !== null}
        onPress={handleSavePetEdit}
        testID="pet-edit-save"
      />
      <Button
        fullWidth
        variant="ghost"
        icon="sys-delete"
        label={t('pet.editSheet.archiveProfileBtn')}
        onPress={() => onArchive()}
      />
    </>
  );
}

interface SpeciesFieldsProps {
  edit: PetEdit;
  onChange: (changed: Partial<PetEdit>) => void;
}

function SpeciesFields({ edit, onChange }: SpeciesFieldsProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  return (
    <>
      <View style={{ gap: spacing.sm }}>
        <FieldCaption>{t('pet.editSheet.speciesHint')}</FieldCaption>
        <View style={[styles.chips, { gap: spacing.sm }]}>
          {getLocalizedPetSpeciesOptions(locale).map(({ id, icon, shortLabel }) => (
            <Chip
              key={id}
              icon={icon}
              label={shortLabel}
              selected={id === edit.speciesId}
              onPress={() => onChange({ speciesId: id })}
              testID={`pet-edit-species-${id}`}
            />
          ))}
        </View>
      </View>
      {edit.speciesId === 'other' && (
        <TextInputField
          label={t('pet.editSheet.customSpeciesLabel')}
          placeholder={t('pet.editSheet.customSpeciesPlaceholder')}
          value={edit.customSpecies}
          onChangeText={(customSpecies) => onChange({ customSpecies })}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
});
