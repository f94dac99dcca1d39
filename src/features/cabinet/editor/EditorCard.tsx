import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CardTitle } from '@/components/layout/CardTitle';
import { Card, useTheme } from '@/design';

interface EditorCardProps {
  title: string;
  /** Stands at the end of the title's line. */
  beside?: ReactNode;
  children: ReactNode;
}

export function EditorCard({ title, beside, children }: EditorCardProps) {
  const { spacing } = useTheme().theme;
  return (
    <Card style={{ gap: spacing.lg }}>
      <View style={[styles.heading, { columnGap: spacing.sm }]}>
        <View style={styles.title}>
          <CardTitle>{title}</CardTitle>
        </View>
        {beside && <View style={styles.beside}>{beside}</View>}
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  // A link there is as high as a finger, which must not push the title away from what it belongs to.
  beside: { marginVertical: -10 },
  title: { flexGrow: 1, flexShrink: 1 },
});
