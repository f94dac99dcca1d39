import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button } from '@/design';

interface KeepOrRemoveProps {
  isArchived: boolean;
  /** Puts it into the archive, or back into use. */
  onArchive: () => void;
  onDelete: () => void;
}

export function KeepOrRemove({ isArchived, onArchive, onDelete }: KeepOrRemoveProps) {
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={styles.row}>
      <Button
        variant="outline"
        label={t(isArchived ? 'detail.actions.restore' : 'detail.actions.archive')}
        onPress={() => onArchive()}
        style={styles.button}
      />
      <Button
        variant="danger"
        icon="sys-delete"
        label={t('detail.actions.delete')}
        onPress={() => onDelete()}
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  button: { flexGrow: 1 },
});
