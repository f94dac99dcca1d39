import { useState } from 'react';
import { todayIso } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { formatDecimalLocalized } from '@/core/numbers';
import { tCore } from '@/core/texts';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { readWeight, steppedWeight, weightText } from './typedWeight';

export interface WeighIn {
  weight: string;
  dateIso: string;
  note: string;
  isWeightWrong: boolean;
}

/** A new weight of the pet while it is typed. The form on the page and the sheet above it show the same one. */
export function useWeighIn(petId: string, latestKg: number | undefined, locale: LocaleCode) {
  const [weighIn, setWeighIn] = useState<WeighIn>(() => ({
    weight: weightText(latestKg, locale),
    dateIso: todayIso(),
    note: '',
    isWeightWrong: false,
  }));
  const change = (changed: Partial<WeighIn>) => setWeighIn((present) => ({ ...present, ...changed }));
  const changeWeight = (weight: string) => change({ weight, isWeightWrong: false });

  async function add(weightKg: number) {
    const { addWeightRecord, showToast } = useKalvioStore.getState();
    const isAdded = await addWeightRecord({
      memberId: petId,
      dateIso: weighIn.dateIso.trim() || todayIso(),
      weightKg,
      note: weighIn.note.trim() || tCore('weight.defaultHomeNote', { ns: 'family' }),
    });
    change({ note: '' });
    if (!isAdded) return;
    const weight = formatDecimalLocalized(weightKg, 2);
    showToast(tCore('weight.recordedToast', { ns: 'family', weight }));
  }

  return {
    weighIn,
    change,
    changeWeight,
    step: (direction: 1 | -1) => changeWeight(steppedWeight(weighIn.weight, direction, locale)),
    /** Begins with the pet's latest weight again, today. */
    restart: () => change({ weight: weightText(latestKg, locale), dateIso: todayIso() }),
    /** `onAccepted` is called when there is a weight to save. */
    save: (onAccepted?: () => void) => {
      const weightKg = readWeight(weighIn.weight);
      change({ isWeightWrong: weightKg === null });
      if (weightKg === null) return;
      onAccepted?.();
      startSaving(() => add(weightKg));
    },
  };
}

export type WeighInForm = ReturnType<typeof useWeighIn>;
