import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { restOfRow } from '@/components/layout/restOfRow';
import { useTheme } from '@/design';

interface CardTextsProps {
  title: string;
  /** Lines below the title. */
  children?: ReactNode;
  subtitle?: string;
}

/** The texts of a card's line; they take the width that the rest of the line leaves. */
export function CardTexts({ title, subtitle, children }: CardTextsProps) {
  const { colors, typography } = useTheme().theme;
  return (
    <View style={styles.texts}>
      <Text style={[typography.titleSm, { color: colors.onSurface }]}>{title}</Text>
      {subtitle ? (
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>
      ) : null}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ texts: { ...restOfRow(110), gap: 1 } });
