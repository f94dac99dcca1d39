import { RefreshControl } from 'react-native';
import { KeyboardAwareFormScroll, useTheme } from '@/design';
import type { RefreshScrollProps } from './refreshScrollProps';

/** A screen's scrolling content, which is brought up to date by pulling it down. */
export function RefreshScroll({ refreshing, onRefresh, isConnected: _, ...scroll }: RefreshScrollProps) {
  const { colors } = useTheme().theme;
  return (
    <KeyboardAwareFormScroll
      refreshControl={
        <RefreshControl
          refreshing={refreshing}
          onRefresh={onRefresh}
          tintColor={colors.primary}
          colors={[colors.primary]}
        />
      }
      {...scroll}
    />
  );
}
