import { View } from 'react-native';
import { useTheme } from '@/design/theme';

export interface SkeletonProps {
  height?: number;
  radiusOverride?: number;
}

/** Holds the place of what is still loading. It stands still. */
export function Skeleton({ height = 64, radiusOverride }: SkeletonProps) {
  const { colors, opacity, radius } = useTheme().theme;
  return (
    <View
      aria-hidden
      style={{
        height,
        borderRadius: radiusOverride ?? radius.md,
        backgroundColor: colors.surfaceContainer,
        opacity: opacity.subtle,
      }}
    />
  );
}
