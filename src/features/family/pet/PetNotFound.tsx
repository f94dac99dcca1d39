import { useAppTranslation } from '@/core/useAppTranslation';
import { NotFound } from '@/shell/navigation/NotFound';

/** Stands on the pages of a pet that the family no longer has. */
export function PetNotFound({ onBack }: { onBack: () => void }) {
  const { t } = useAppTranslation('family');
  return (
    <NotFound
      icon="fam-pet"
      title={t('pet.notFoundTitle')}
      description={t('pet.notFoundDesc')}
      actionLabel={t('common.back', { ns: 'ui' })}
      onBack={onBack}
    />
  );
}
