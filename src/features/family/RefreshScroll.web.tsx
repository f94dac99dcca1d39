import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, KeyboardAwareFormScroll } from '@/design';
import type { RefreshScrollProps } from './refreshScrollProps';

/** A browser's page cannot be pulled: a button above the content does the same. */
export function RefreshScroll({
  refreshing,
  onRefresh,
  isConnected,
  children,
  ...scroll
}: RefreshScrollProps) {
  const { t } = useAppTranslation('family');
  return (
    <KeyboardAwareFormScroll {...scroll}>
      {isConnected && (
        <Button
          size="sm"
          variant="ghost"
          icon="sys-sync"
          label={t('tab.syncNowBtn')}
          loading={refreshing}
          onPress={() => onRefresh()}
          style={{ alignSelf: 'center' }}
        />
      )}
      {children}
    </KeyboardAwareFormScroll>
  );
}
