import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { FittedText } from '@/components/controls/FittedText';
import { ChoiceTile } from '@/components/forms/ChoiceTile';
import { useAppTranslation } from '@/core/useAppTranslation';
import { MedicationFormTile, useTheme } from '@/design';
import type { MedicationForm } from '@/domain/records/enumerations';
import { ALL_MEDICATION_FORMS, getFormLabel } from '@/domain/records/labels';
import { CABINET_PRIMARY_FORMS } from './editorForm';

const SMALLEST_LABEL = 0.75;
/** Two words that would have to shrink beyond reading take a line each. */
const LONGEST_LINE = 14;
const WINDOW_FOR_FOUR = 410;

interface FormTilesProps {
  selected: MedicationForm;
  showAll: boolean;
  onSelect: (form: MedicationForm) => void;
}

/** The forms a medicine can have, four to a row, or three on a small phone. */
export function FormTiles({ selected, showAll, onSelect }: FormTilesProps) {
  const { t, locale } = useAppTranslation('cabinet');
  const width = useWindowDimensions().width < WINDOW_FOR_FOUR ? '33.33%' : '25%';
  return (
    <View role="radiogroup" aria-label={t('edit.formSection.title')} style={styles.tiles}>
      {(showAll ? ALL_MEDICATION_FORMS : CABINET_PRIMARY_FORMS).map((form) => (
        <View key={form} style={[styles.place, { width }]}>
          <ChoiceTile
            label={getFormLabel(form, locale)}
            selected={form === selected}
            onSelect={() => onSelect(form)}
            style={styles.tile}
            testID={`medicine-form-${form.toLowerCase()}`}
          >
            <MedicationFormTile form={form} size={40} />
            <TileLabel text={getFormLabel(form, locale)} />
          </ChoiceTile>
        </View>
      ))}
    </View>
  );
}

function TileLabel({ text }: { text: string }) {
  const { colors, typography } = useTheme().theme;
  const style = [typography.labelMd, styles.label, { color: colors.onSurface }];
  return text.length > LONGEST_LINE ? (
    <Text style={style}>{text}</Text>
  ) : (
    <FittedText minimumScale={SMALLEST_LABEL} style={style}>
      {text}
    </FittedText>
  );
}

const styles = StyleSheet.create({
  // The places' own space makes up the gaps, so that they always fill the row.
  tiles: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  place: { padding: 4 },
  tile: { flexGrow: 1, flexDirection: 'column', gap: 6, paddingHorizontal: 2 },
  label: { maxWidth: '100%', textAlign: 'center' },
});
