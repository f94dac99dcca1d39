import { Text } from 'react-native';
import { useTheme } from '@/design/theme';

export function CardTitle({ children }: { children: string }) {
  const { colors, typography } = useTheme().theme;
  return (
    <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
      {children}
    </Text>
  );
}
