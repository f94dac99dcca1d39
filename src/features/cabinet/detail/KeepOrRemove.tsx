import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';

interface KeepOrRemoveProps {
  isArchived: boolean;
  /** Puts it into the archive, or back into use. */
  onArchive: () => void;
  onDelete: () => void;
}

export function KeepOrRemove({ isArchived, onArchive, onDelete }: KeepOrRemoveProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={[styles.row, { gap: spacing.sm }]}>
      <Button
        variant="outline"
        label={t(isArchived ? 'detail.actions.restore' : 'detail.actions.archive')}
        onPress={() => onArchive()}
        style={styles.half}
      />
      <Button
        variant="danger"
        icon="sys-delete"
        label={t('detail.actions.delete')}
        onPress={() => onDelete()}
        style={styles.half}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  half: { flex: 1, minWidth: 0 },
});
