/*
 * Stacks a row's label and, if there is one, a subtitle below it. The caller picks the text
 * styles, while the colours come from the theme and win over a colour set in those styles.
 */
import { StyleSheet, Text, type TextStyle, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { restOfRow } from '../layout/restOfRow';

interface RowTextsProps {
  label: string;
  labelStyle: TextStyle;
  subtitle?: string;
  subtitleStyle: TextStyle;
}

/** The texts of a selection row; they take the width that its mark leaves. */
export function RowTexts({ label, labelStyle, subtitle, subtitleStyle }: RowTextsProps) {
  const { colors } = useTheme().theme;
  return (
    <View style={styles.texts}>
      <Text style={[labelStyle, { color: colors.onSurface }]}>{label}</Text>
      {subtitle && <Text style={[subtitleStyle, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  texts: restOfRow(100),
});
