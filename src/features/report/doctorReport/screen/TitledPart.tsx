import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useTheme } from '@/design';

interface TitledPartProps {
  title: string;
  children: ReactNode;
  testID?: string;
}

/** A part of the report under its heading. */
export function TitledPart({ title, children, testID }: TitledPartProps) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <View testID={testID} style={{ gap: spacing.sm }}>
      <Text role="heading" aria-level={2} style={[typography.titleSm, { color: colors.primary }]}>
        {title}
      </Text>
      {children}
    </View>
  );
}
