import { StyleSheet, Text, View } from 'react-native';
import { Badge, useTheme } from '@/design';

interface MedicineTextsProps {
  title: string;
  dosage?: string;
  composition?: string;
  details: string;
  /** One of many: each text keeps to its line. */
  inList?: boolean;
}

/** A medicine's name and strength, what it contains and how it is sold. */
export function MedicineTexts({ title, dosage, composition, details, inList = false }: MedicineTextsProps) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View style={styles.texts}>
      <View style={[styles.heading, { columnGap: spacing.sm }]}>
        <Text
          style={[
            inList ? typography.titleSm : typography.titleMd,
            styles.title,
            { color: colors.onSurface },
          ]}
        >
          {title}
        </Text>
        {dosage ? <Badge label={dosage} /> : null}
      </View>
      {composition ? (
        <Text numberOfLines={inList ? 1 : 2} style={[typography.bodySm, { color: colors.primary }]}>
          {composition}
        </Text>
      ) : null}
      <Text
        numberOfLines={inList ? 1 : undefined}
        style={[typography.bodySm, { color: colors.onSurfaceVariant }]}
      >
        {details}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  texts: { flex: 1, minWidth: 0, gap: 2 },
  // A long strength goes below the name.
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', rowGap: 2 },
  title: { flexShrink: 1 },
});
