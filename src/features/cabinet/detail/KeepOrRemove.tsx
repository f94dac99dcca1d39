import { useAppTranslation } from '@/core/useAppTranslation';
import { Button } from '@/design';
import { Halves } from '../Halves';

interface KeepOrRemoveProps {
  isArchived: boolean;
  /** Puts it into the archive, or back into use. */
  onArchive: () => void;
  onDelete: () => void;
}

export function KeepOrRemove({ isArchived, onArchive, onDelete }: KeepOrRemoveProps) {
  const { t } = useAppTranslation('cabinet');
  return (
    <Halves>
      <Button
        variant="outline"
        label={t(isArchived ? 'detail.actions.restore' : 'detail.actions.archive')}
        onPress={() => onArchive()}
        fullWidth
      />
      <Button
        variant="danger"
        icon="sys-delete"
        label={t('detail.actions.delete')}
        onPress={() => onDelete()}
        fullWidth
      />
    </Halves>
  );
}
