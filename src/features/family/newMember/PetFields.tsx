import { StyleSheet, View } from 'react-native';
import { FieldCaption } from '@/components/forms/FieldCaption';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, getLocalizedPetSpeciesOptions, TextInputField, useTheme } from '@/design';
import { FIGURE_RULES, type FigureRule } from '@/domain/intakes/typedFigures';
import { greatestWeightRule } from '../pet/petEdit';
import { BirthDateField } from './BirthDateField';
import { isSpecies, withSpecies } from './newMemberForm';
import type { FieldsProps } from './PersonFields';

export function PetFields({ form, onChange }: FieldsProps) {
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const example = (kg: number) => formatNumberLocalized(kg, 2, locale);
  return (
    <>
      <View style={{ gap: spacing.sm }}>
        <FieldCaption>{t('newMember.petSpecies3dLabel')}</FieldCaption>
        <View style={[styles.chips, { gap: spacing.sm }]}>
          {getLocalizedPetSpeciesOptions(locale).map((option) => (
            <Chip
              key={option.id}
              icon={option.icon}
              label={option.shortLabel}
              selected={isSpecies(form.species, option)}
              onPress={() => onChange(withSpecies(form, option))}
              testID={`new-member-species-${option.id}`}
            />
          ))}
        </View>
      </View>
      <FieldPair>
        <TextInputField
          label={t('newMember.speciesCustomLabel')}
          value={form.species}
          onChangeText={(species) => onChange({ species })}
          testID="new-member-species"
        />
        <TextInputField
          label={t('pet.fields.breedLabel')}
          placeholder={t('pet.fields.breedPlaceholderShort')}
          value={form.breed}
          onChangeText={(breed) => onChange({ breed })}
        />
      </FieldPair>
      <WeightField
        label={t('pet.fields.weightKgLabel')}
        placeholder={example(4.85)}
        value={form.firstWeight}
        rule={FIGURE_RULES.weight}
        onChangeText={(firstWeight) => onChange({ firstWeight })}
      />
      <BirthDateField label={t('pet.fields.birthDateLabel')} form={form} onChange={onChange} />
      <FieldPair>
        <WeightField
          label={t('newMember.targetWeightMinLabel')}
          placeholder={example(4.5)}
          value={form.leastWeight}
          rule={FIGURE_RULES.weight}
          onChangeText={(leastWeight) => onChange({ leastWeight })}
        />
        <WeightField
          label={t('newMember.targetWeightMaxLabel')}
          placeholder={example(5.5)}
          value={form.greatestWeight}
          rule={greatestWeightRule(form.leastWeight)}
          onChangeText={(greatestWeight) => onChange({ greatestWeight })}
        />
      </FieldPair>
      <TextInputField
        label={t('pet.fields.chipNumberLabel')}
        placeholder="643094100847291"
        value={form.chipNumber}
        onChangeText={(chipNumber) => onChange({ chipNumber })}
      />
      <TextInputField
        label={t('pet.fields.passportLabel')}
        placeholder={t('pet.fields.passportPlaceholder')}
        value={form.passportNumber}
        onChangeText={(passportNumber) => onChange({ passportNumber })}
      />
      <TextInputField
        label={t('pet.fields.clinicShortLabel')}
        placeholder={t('pet.fields.clinicPlaceholderFull')}
        value={form.clinicName}
        onChangeText={(clinicName) => onChange({ clinicName })}
      />
    </>
  );
}

interface WeightFieldProps {
  label: string;
  placeholder: string;
  value: string;
  rule: FigureRule;
  onChangeText: (text: string) => void;
}

function WeightField(props: WeightFieldProps) {
  return <FigureField {...props} optional maxLength={8} />;
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
});
