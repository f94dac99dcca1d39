import { Text } from 'react-native';
import { useTheme } from '@/design/theme';

/** Stands above controls that have no label of their own, as a field's label does above the field. */
export function FieldCaption({ children }: { children: string }) {
  const { colors, typography } = useTheme().theme;
  return <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{children}</Text>;
}
