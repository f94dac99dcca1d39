import { useState } from 'react';
import { FigureField } from '@/components/forms/FigureField';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { logger } from '@/core/logger';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner, BottomSheet, Button, TextInputField } from '@/design';
import { USUAL_PACK_SIZE } from '@/domain/intakes/doseRules';
import { FIGURE_RULES, optionalFigureFault, readFigure } from '@/domain/intakes/typedFigures';
import { useKalvioStore } from '@/store/useKalvioStore';
import { Halves } from '../Halves';

interface AddItemSheetProps {
  visible: boolean;
  onClose: () => void;
}

/** Writes something on the list. What was typed stays when the sheet is closed. */
export function AddItemSheet({ visible, onClose }: AddItemSheetProps) {
  const { t } = useAppTranslation('report');
  const [name, setName] = useState('');
  const [packSize, setPackSize] = useState(String(USUAL_PACK_SIZE));
  const [isUrgent, setIsUrgent] = useState(false);
  const [lacksName, setLacksName] = useState(false);
  // The sheet hides toasts.
  const [hasFailed, setHasFailed] = useState(false);
  const { running, run } = useSingleFlight<'add'>();

  const add = async () => {
    setHasFailed(false);
    await useKalvioStore.getState().addShoppingItem({
      name: name.trim(),
      form: 'TABLET',
      packSize: readFigure(packSize, FIGURE_RULES.packSize) ?? USUAL_PACK_SIZE,
      packCount: 1,
      memberIds: [],
      reason: isUrgent ? 'URGENT' : 'MANUAL',
      isPurchased: false,
      isTransferred: false,
    });
    setName('');
    onClose();
  };
  const handleAdd = () => {
    setLacksName(!name.trim());
    if (!name.trim() || optionalFigureFault(packSize, FIGURE_RULES.packSize)) return;
    run('add', add).catch((error: unknown) => {
      logger.warn('Cabinet', String(error));
      setHasFailed(true);
    });
  };
  const close = () => {
    setLacksName(false);
    onClose();
  };
  return (
    <BottomSheet visible={visible} title={t('shopping.sheet.title')} onClose={close}>
      {hasFailed && <Banner tone="error" message={t('errorState.defaultTitle', { ns: 'ui' })} />}
      <TextInputField
        label={t('shopping.sheet.nameLabel')}
        placeholder={t('shopping.sheet.namePlaceholder')}
        value={name}
        error={lacksName && !name.trim() ? t('wizard.errors.enterMedicineName', { ns: 'cabinet' }) : null}
        onChangeText={setName}
        onSubmitEditing={handleAdd}
        testID="shopping-name"
      />
      <FigureField
        label={t('shopping.sheet.packSizeLabel')}
        value={packSize}
        rule={FIGURE_RULES.packSize}
        optional
        onChangeText={setPackSize}
        onSubmitEditing={handleAdd}
        testID="shopping-pack-size"
      />
      <Halves>
        <Button
          variant={isUrgent ? 'outline' : 'secondary'}
          label={t('shopping.sheet.planned')}
          onPress={() => setIsUrgent(false)}
          fullWidth
        />
        <Button
          variant={isUrgent ? 'danger' : 'outline'}
          label={t('shopping.sheet.urgent')}
          onPress={() => setIsUrgent(true)}
          fullWidth
        />
      </Halves>
      <Button
        fullWidth
        icon="sys-confirm"
        label={t('shopping.sheet.submit')}
        loading={running !== null}
        onPress={handleAdd}
        testID="shopping-submit"
      />
    </BottomSheet>
  );
}
