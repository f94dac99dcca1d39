import { useAppTranslation } from '@/core/useAppTranslation';
import { EmptyState } from '@/design';

/** Stands on the pages of a pet that the family no longer has. */
export function PetNotFound({ onBack }: { onBack: () => void }) {
  const { t } = useAppTranslation('family');
  return (
    <EmptyState
      icon="fam-pet"
      title={t('pet.notFoundTitle')}
      description={t('pet.notFoundDesc')}
      actionLabel={t('common.back', { ns: 'ui' })}
      onAction={onBack}
    />
  );
}
