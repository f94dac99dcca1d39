import { StyleSheet, Text, View } from 'react-native';
import { CardTitle } from '@/components/layout/CardTitle';
import { useTheme } from '@/design';

interface RestockHeadingProps {
  title: string;
  strengthText: string | undefined;
  /** What is there before anything is added. */
  current: string;
}

export function RestockHeading({ title, strengthText, current }: RestockHeadingProps) {
  const { colors, typography } = useTheme().theme;
  return (
    <View style={styles.texts}>
      <CardTitle>{strengthText ? `${title} · ${strengthText}` : title}</CardTitle>
      <Text style={[typography.bodyMd, typography.tabular, { color: colors.onSurfaceVariant }]}>
        {current}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  texts: { gap: 4 },
});
