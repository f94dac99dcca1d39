import { Text, View } from 'react-native';
import { ChoiceChips } from '@/components/forms/ChoiceChips';
import { FieldPair } from '@/components/forms/FieldPair';
import { FigureField } from '@/components/forms/FigureField';
import { formatNumberLocalized, readTypedNumber } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, Chip, DatePickerField, ToggleSwitch, useTheme } from '@/design';
import { getEffectiveCabinetRemaining } from '@/domain/cabinet/stock';
import { FIGURE_RULES } from '@/domain/intakes/typedFigures';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { type DosageUnit, STORAGE_CONDITIONS, type StorageCondition } from '@/domain/records/enumerations';
import { getFormLabel, getStorageLabel, getUnitLabel } from '@/domain/records/labels';
import { RestockButton } from '../RestockButton';
import { QuietHoursSwitch } from './QuietHoursSwitch';

interface StockStepProps {
  linkedCabinet: CabinetMedicine | undefined;
  effectiveCoursePrivate: boolean;
  autoAddToCabinet: boolean;
  estimatedCourseUnits: number | null;
  /** In which all figures here are counted. */
  stockUnit: DosageUnit;
  remainingUnits: string;
  packSize: string;
  /** Empty for none. */
  cabinetExpiryIso: string;
  cabinetStorage: StorageCondition;
  overrideQuietHours: boolean;
  onToggleAutoAdd: (on: boolean) => void;
  onChangeRemaining: (text: string) => void;
  onChangePackSize: (text: string) => void;
  onChangeExpiry: (dateIso: string) => void;
  onSelectStorage: (condition: StorageCondition) => void;
  onToggleQuietHours: (on: boolean) => void;
}

/** Whether the medicine goes into the cabinet, and how much of it is there. */
export function StockStep(props: StockStepProps) {
  const { linkedCabinet, effectiveCoursePrivate, autoAddToCabinet, onToggleAutoAdd } = props;
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={{ gap: spacing.lg }}>
      {linkedCabinet ? (
        <LinkedStock {...props} linkedCabinet={linkedCabinet} />
      ) : (
        <Card tone="low" style={{ gap: spacing.lg }}>
          <ToggleSwitch
            label={t('wizard.stock.autoAddLabel')}
            subtitle={t(
              effectiveCoursePrivate ? 'wizard.stock.autoAddSubPrivate' : 'wizard.stock.autoAddSubShared',
            )}
            value={autoAddToCabinet}
            onValueChange={onToggleAutoAdd}
            testID="wizard-auto-add-switch"
          />
          {autoAddToCabinet ? (
            <NewMedicineFields {...props} />
          ) : (
            <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
              {t('wizard.stock.noAutoAddNote')}
            </Text>
          )}
        </Card>
      )}
      {/* A linked medicine has its own stock: what was typed here would not count. */}
      {!linkedCabinet && !autoAddToCabinet && <StockFields {...props} />}
      <QuietHoursSwitch value={props.overrideQuietHours} onValueChange={props.onToggleQuietHours} />
    </View>
  );
}

/** What is left, and the way to enter what was bought since. */
function LinkedStock({ linkedCabinet, stockUnit }: StockStepProps & { linkedCabinet: CabinetMedicine }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const quiet = [typography.bodyMd, { color: colors.onSurfaceVariant }];
  const { id, name, form, packSize } = linkedCabinet;
  return (
    <Card tone="primarySoft" style={{ gap: spacing.sm, alignItems: 'flex-start' }}>
      <Text style={[typography.titleSm, { color: colors.onSurface }]}>
        {t('wizard.stock.linkedTitle', { name })}
      </Text>
      <Text style={quiet}>
        {t('wizard.linkedBanner.meta', {
          form: getFormLabel(form, locale),
          remaining: formatNumberLocalized(getEffectiveCabinetRemaining(linkedCabinet), 1, locale),
          packSize: formatNumberLocalized(packSize, 1, locale),
          unit: getUnitLabel(stockUnit, locale),
        })}
      </Text>
      <Text style={quiet}>{t('wizard.stock.linkedDesc')}</Text>
      <RestockButton medicineId={id} />
    </Card>
  );
}

function StockFields({
  linkedCabinet,
  autoAddToCabinet,
  stockUnit,
  remainingUnits,
  packSize,
  onChangeRemaining,
  onChangePackSize,
}: StockStepProps) {
  const { t, locale } = useAppTranslation('cabinet');
  const unit = getUnitLabel(stockUnit, locale);
  const addsMedicine = !linkedCabinet && autoAddToCabinet;
  return (
    <FieldPair>
      <FigureField
        label={t(addsMedicine ? 'wizard.stock.nowHaveLabel' : 'edit.formSection.remainingLabel', { unit })}
        value={remainingUnits}
        rule={FIGURE_RULES.stock}
        onChangeText={onChangeRemaining}
        testID="wizard-remaining"
      />
      <FigureField
        label={t(addsMedicine ? 'wizard.stock.inPackLabel' : 'wizard.stock.packLabel', { unit })}
        value={packSize}
        rule={FIGURE_RULES.packSize}
        onChangeText={onChangePackSize}
        testID="wizard-pack-size"
      />
    </FieldPair>
  );
}

function NewMedicineFields(props: StockStepProps) {
  const { estimatedCourseUnits, stockUnit, packSize, cabinetExpiryIso, cabinetStorage } = props;
  const { onChangeRemaining, onChangePackSize, onChangeExpiry, onSelectStorage } = props;
  const { spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const fillFor = (units: number) => {
    const needed = Math.max(1, Math.ceil(units));
    onChangeRemaining(String(needed));
    if (!(readTypedNumber(packSize) >= needed)) onChangePackSize(String(needed));
  };
  return (
    <View style={{ gap: spacing.lg }}>
      {estimatedCourseUnits !== null && (
        <View style={{ alignItems: 'flex-start' }}>
          <Chip
            icon="status-taken"
            label={t('wizard.stock.fillForCourseChip', {
              units: formatNumberLocalized(estimatedCourseUnits, 1, locale),
              unit: getUnitLabel(stockUnit, locale),
            })}
            onPress={() => fillFor(estimatedCourseUnits)}
          />
        </View>
      )}
      <StockFields {...props} />
      <View>
        <DatePickerField
          label={t('wizard.stock.expiryOptionalLabel')}
          placeholder={t('wizard.stock.expiryPlaceholder')}
          value={cabinetExpiryIso}
          onChange={onChangeExpiry}
          testID="wizard-expiry"
        />
        {cabinetExpiryIso !== '' && (
          <Button
            variant="ghost"
            size="sm"
            label={t('wizard.stock.clearExpiry')}
            onPress={() => onChangeExpiry('')}
          />
        )}
      </View>
      <ChoiceChips
        caption={t('wizard.stock.storageLabel')}
        options={STORAGE_CONDITIONS.map((condition) => ({
          value: condition,
          label: getStorageLabel(condition, locale),
        }))}
        isSelected={(condition) => condition === cabinetStorage}
        onSelect={onSelectStorage}
      />
    </View>
  );
}
