/*
 * Puts a sync button above the scrolling content, which calls onRefresh when pressed. The row is
 * there while isConnected is true, and during a refresh a spinner takes the button's place, so it
 * cannot be pressed twice.
 */
import { ActivityIndicator, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, KeyboardAwareFormScroll, useTheme } from '@/design';
import type { RefreshScrollProps } from './refreshScrollProps';

/** A browser's page cannot be pulled: a button above the content does the same. */
export function RefreshScroll({
  refreshing,
  onRefresh,
  isConnected,
  children,
  ...scroll
}: RefreshScrollProps) {
  const { colors, componentSizes } = useTheme().theme;
  const { t } = useAppTranslation('family');
  // The row keeps one fixed height for button and spinner, so the content below does not jump when
  // they change places.
  return (
    <KeyboardAwareFormScroll {...scroll}>
      {isConnected && (
        <View style={{ height: componentSizes.touchMin, alignItems: 'center', justifyContent: 'center' }}>
          {refreshing ? (
            <ActivityIndicator aria-label={t('tab.syncNowBtn')} color={colors.primary} />
          ) : (
            <Button
              variant="ghost"
              size="sm"
              icon="sys-sync"
              label={t('tab.syncNowBtn')}
              onPress={onRefresh}
            />
          )}
        </View>
      )}
      {children}
    </KeyboardAwareFormScroll>
  );
}
