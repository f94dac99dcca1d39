import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, useTheme } from '@/design';
import { isWholePackMedicine } from '@/domain/cabinet/packs';
import { getEffectiveMedicineExpiry } from '@/domain/cabinet/stock';
import type { StorageCondition } from '@/domain/records/enumerations';
import { getStorageLabel } from '@/domain/records/labels';
import { trimmed } from '@/domain/records/storedTexts';
import { openScreen } from '@/shell/navigation/openScreen';
import type { MedicineView } from '../useMedicine';
import { BatchList } from './BatchList';
import type { AdjustStock } from './MedicinePage';

const NONE = '—';

const STORAGE_ICONS: Partial<Record<StorageCondition, string>> = {
  FRIDGE_2_8: 'sys-fridge',
  DARK_DRY: 'sys-storage-dark-dry',
};

interface StorageCardProps {
  view: MedicineView;
  /** Absent for who may not change the stock. */
  onAdjust: AdjustStock | undefined;
  onMarkOpened: () => void;
}

/** How the medicine is kept, until when it is good, and what stands on its package. */
export function StorageCard({ view, onAdjust, onMarkOpened }: StorageCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { medicine, isExpired, isExpiring, mayEdit } = view;
  const { expiryDateIso, openedDateIso, batchNumber } = getEffectiveMedicineExpiry(medicine);
  const condition = medicine.storageCondition ?? 'ROOM';
  const expiryColor = () => {
    if (isExpired) return colors.error;
    return isExpiring ? colors.warning : colors.onSurface;
  };
  return (
    <Card style={{ gap: spacing.md }} testID="medicine-storage">
      <View style={[styles.line, { columnGap: spacing.sm, rowGap: spacing.xs }]}>
        <Text
          role="heading"
          aria-level={2}
          style={[typography.titleMd, styles.rest, { color: colors.onSurface }]}
        >
          {t('detail.storage.title')}
        </Text>
        <Badge
          tone={condition === 'FRIDGE_2_8' ? 'info' : 'neutral'}
          icon={STORAGE_ICONS[condition] ?? 'inventory_2'}
          label={getStorageLabel(condition, locale)}
        />
      </View>
      <View style={[styles.grid, { rowGap: spacing.md }]}>
        <Cell
          label={t('detail.storage.expiry')}
          text={
            expiryDateIso ? formatFullDateLocalized(expiryDateIso, locale) : t('detail.storage.notSpecified')
          }
          color={expiryColor()}
        />
        <Cell
          label={t('detail.storage.openedDate')}
          text={
            openedDateIso ? formatFullDateLocalized(openedDateIso, locale) : t('detail.storage.notOpened')
          }
        >
          {!openedDateIso && mayEdit && (
            <Button
              size="sm"
              variant="tonal"
              label={t('detail.storage.markOpenedToday')}
              onPress={() => onMarkOpened()}
            />
          )}
        </Cell>
        <Cell label={t('detail.storage.gtin')} text={trimmed(medicine.gtin) || NONE} />
        <Cell label={t('detail.storage.batch')} text={trimmed(batchNumber) || NONE} />
      </View>
      {!isWholePackMedicine(medicine) && <BatchList view={view} onAdjust={onAdjust} />}
      {mayEdit ? (
        <Button
          fullWidth
          variant="outline"
          icon="sys-scan-code"
          label={t('detail.storage.rescanButton')}
          onPress={() => openScreen({ pathname: '/scanner', params: { updateCabinetId: medicine.id } })}
        />
      ) : (
        <Badge icon="sys-security" label={t('detail.storage.readOnlyBadge')} />
      )}
    </Card>
  );
}

interface CellProps {
  label: string;
  text: string;
  color?: string;
  children?: ReactNode;
}

function Cell({ label, text, color, children }: CellProps) {
  const { colors, typography } = useTheme().theme;
  return (
    <View style={styles.cell}>
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{label}</Text>
      <Text style={[typography.titleSm, { color: color ?? colors.onSurface }]}>{text}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  rest: { flexGrow: 1, flexShrink: 1 },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { width: '50%', gap: 2, paddingRight: 8 },
});
