import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner } from './Banner';

interface OfflineBannerProps {
  /** Changes that wait to be sent. */
  pendingCount: number;
  onRetry?: () => void;
}

export function OfflineBanner({ pendingCount, onRetry }: OfflineBannerProps) {
  const { t } = useAppTranslation('ui');
  return (
    <Banner
      tone="warning"
      icon="sys-offline"
      title={t('offline.title')}
      message={
        pendingCount > 0 ? t('offline.pendingMessage', { count: pendingCount }) : t('offline.localMessage')
      }
      actionLabel={t('offline.retry')}
      onAction={onRetry}
    />
  );
}
