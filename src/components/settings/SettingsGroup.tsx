import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme';
import { Card } from '../layout/Card';
import { SettingsGroupLabel } from './SettingsGroupLabel';

interface SettingsGroupProps {
  title?: string;
  trailing?: ReactNode;
  children?: ReactNode;
  /** The children bring their own background. */
  rawChildren?: boolean;
  cardPadding?: number;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function SettingsGroup({
  title,
  trailing,
  children,
  rawChildren = false,
  cardPadding,
  style,
  testID,
}: SettingsGroupProps) {
  const { radius, spacing } = useTheme().theme;
  return (
    <View testID={testID} style={[{ gap: spacing.sm }, style]}>
      {title ? <SettingsGroupLabel title={title} trailing={trailing} /> : null}
      {rawChildren ? (
        children
      ) : (
        <Card
          padded={false}
          style={[
            styles.card,
            { borderRadius: radius.xl },
            cardPadding !== undefined && { padding: cardPadding },
          ]}
        >
          {children}
        </Card>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { overflow: 'hidden' },
});
