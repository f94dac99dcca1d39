import { useAppTranslation } from '@/core/useAppTranslation';
import { Button } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';

/** For what was bought since. Its page leads back to the wizard. */
export function RestockButton({ medicineId: id }: { medicineId: string }) {
  const { t } = useAppTranslation('cabinet');
  return (
    <Button
      variant="outline"
      size="sm"
      label={t('common.replenish')}
      onPress={() => openScreen({ pathname: '/cabinet/[id]/edit', params: { id, mode: 'replenish' } })}
    />
  );
}
