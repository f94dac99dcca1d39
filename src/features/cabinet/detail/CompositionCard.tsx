import { Text, View } from 'react-native';
import type { LocaleCode } from '@/core/languages';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { trimmed } from '@/domain/records/storedTexts';
import { extractActiveSubstances } from '@/domain/safety/activeSubstances';

/** What the medicine contains, who makes it, and what the family noted. Nothing when nothing of that is known. */
export function CompositionCard({ medicine }: { medicine: CabinetMedicine }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const lines = compositionLines(medicine, locale);
  if (lines.length === 0) return null;
  return (
    <Card style={{ gap: spacing.md }} testID="medicine-composition">
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
        {t('detail.composition.title')}
      </Text>
      {lines.map(({ label, text }) => (
        <View key={label} style={{ gap: 2 }}>
          <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{t(label)}</Text>
          <Text style={[typography.bodyMd, { color: colors.onSurface }]}>{text}</Text>
        </View>
      ))}
    </Card>
  );
}

function compositionLines(medicine: CabinetMedicine, locale: LocaleCode) {
  const lines: { label: TextKey<'cabinet'>; text: string }[] = [
    { label: 'detail.composition.strength', text: trimmed(medicine.strengthText) },
    { label: 'detail.composition.substance', text: substanceText(medicine, locale) },
    { label: 'detail.composition.manufacturer', text: trimmed(medicine.manufacturer) },
    { label: 'detail.composition.note', text: trimmed(medicine.note) },
  ];
  return lines.filter(({ text }) => text !== '');
}

/** As it was entered, else what is known of a medicine of this name. */
function substanceText(medicine: CabinetMedicine, locale: LocaleCode): string {
  const entered = trimmed(medicine.composition) || trimmed(medicine.inn);
  if (entered) return entered;
  return extractActiveSubstances(medicine, locale)
    .map((substance) => substance.displayNameRu)
    .join(' + ');
}
