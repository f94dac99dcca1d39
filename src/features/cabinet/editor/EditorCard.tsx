import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Card, useTheme } from '@/design';
import { CardTitle } from '@/features/courses/editor/CardTitle';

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
        {beside}
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  title: { flexGrow: 1, flexShrink: 1 },
});
