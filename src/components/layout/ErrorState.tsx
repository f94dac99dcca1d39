import { useAppTranslation } from '@/core/useAppTranslation';
import { EmptyState } from './EmptyState';

interface ErrorStateProps {
  title?: string;
  message?: string;
  onRetry?: () => void;
}

export function ErrorState({ title, message, onRetry }: ErrorStateProps) {
  const { t } = useAppTranslation('ui');
  return (
    <EmptyState
      icon="status-overdue"
      title={title ?? t('errorState.defaultTitle')}
      description={message}
      actionLabel={t('errorState.retryAction')}
      onAction={onRetry}
    />
  );
}
