import { useAppTranslation } from '@/core/useAppTranslation';
import type { DosageUnit } from '@/domain/records/enumerations';
import { getUnitLabel } from '@/domain/records/labels';
import { ChoiceChips } from './ChoiceChips';

interface UnitChipsProps {
  caption?: string;
  allowedUnits: readonly DosageUnit[];
  doseUnit: DosageUnit;
  onSelectUnit: (unit: DosageUnit) => void;
}

export function UnitChips({ caption, allowedUnits, doseUnit, onSelectUnit }: UnitChipsProps) {
  const { locale } = useAppTranslation('cabinet');
  return (
    <ChoiceChips
      inOneRow
      caption={caption}
      options={allowedUnits.map((unit) => ({ value: unit, label: getUnitLabel(unit, locale) }))}
      isSelected={(unit) => unit === doseUnit}
      onSelect={onSelectUnit}
    />
  );
}
