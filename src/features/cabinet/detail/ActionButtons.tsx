import { View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';
import { getExclusiveOwnerId } from '@/domain/cabinet/packs';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { openScreen } from '@/shell/navigation/openScreen';
import { Halves } from '../Halves';
import { openMedicineEditor } from '../openMedicine';
import type { MedicineView } from '../useMedicine';
import type { AdjustStock } from './MedicinePage';

interface ActionButtonsProps {
  view: MedicineView;
  /** Absent for who may not change the stock. */
  onAdjust: AdjustStock | undefined;
  onToShopping: () => void;
}

export function ActionButtons({ view: { medicine }, onAdjust, onToShopping }: ActionButtonsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.sm }}>
      {onAdjust && (
        <Halves>
          <Button icon="sys-edit" label={t('detail.actions.adjust')} onPress={() => onAdjust()} fullWidth />
          <Button
            icon="sys-add"
            variant="secondary"
            label={t('common.replenish')}
            onPress={() => openMedicineEditor(medicine.id, 'replenish')}
            fullWidth
          />
        </Halves>
      )}
      <Halves>
        <Button
          icon="sys-shopping"
          variant="tonal"
          label={t('detail.actions.toShopping')}
          onPress={() => onToShopping()}
          fullWidth
        />
        <Button
          icon="sched-regular"
          variant="tonal"
          label={t('detail.actions.startCourse')}
          onPress={() => startCourse(medicine)}
          fullWidth
        />
      </Halves>
    </View>
  );
}

function startCourse(medicine: CabinetMedicine): void {
  const memberId = medicine.exclusiveToOwner ? getExclusiveOwnerId(medicine) : null;
  const params = { cabinetId: medicine.id, ...(memberId && { memberId }) };
  openScreen({ pathname: '/course/new', params });
}
