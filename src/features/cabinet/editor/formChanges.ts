import { PACK_CYCLE_PRESETS, type PackMedicineRecognition } from '@/domain/cabinet/packPresets';
import { resolveOnFormChange } from '@/domain/intakes/doseRules';
import type { MedicationForm, PackCyclePreset } from '@/domain/records/enumerations';
import { defaultOwnerId, type EditorFamily } from './editorFamily';
import type { EditorForm } from './editorForm';

/* What changes in the form with one press, besides what was pressed. */

type Changes = Partial<EditorForm>;

/** Where a medicine's packs differ from their preset. None is a figure, too. */
export interface CycleOverrides {
  packSize?: number;
  activeUnits?: number | null;
  placeboUnits?: number | null;
  pauseDays?: number | null;
}

/** A new medicine also gets the form's usual pack, full. */
export function chooseMedicationForm(form: MedicationForm, isNew: boolean): Changes {
  const { unit, packSize } = resolveOnFormChange(form);
  return { form, defaultDoseUnit: unit, ...(isNew && fullPack(packSize)) };
}

export function applyCyclePreset(
  preset: PackCyclePreset,
  isNew: boolean,
  { packSize, activeUnits, placeboUnits, pauseDays }: CycleOverrides = {},
): Changes {
  const row = PACK_CYCLE_PRESETS[preset];
  const size = packSize ?? row.defaultPackSize;
  const hasSize = preset !== 'NONE' && preset !== 'CUSTOM_PACK_COURSE';
  return {
    packCyclePreset: preset,
    activeUnitsPerPack: activeUnits === undefined ? row.activeUnitsPerPack : activeUnits,
    placeboUnitsPerPack: placeboUnits === undefined ? row.placeboUnitsPerPack : placeboUnits,
    pauseDaysAfterPack: pauseDays === undefined ? row.pauseDaysAfterPack : pauseDays,
    ...(hasSize && (isNew ? fullPack(size) : { packSizeText: String(size) })),
  };
}

export function keepForOnePerson({ chosenOwnerId }: EditorForm, family: EditorFamily): Changes {
  return { exclusiveToOwner: true, chosenOwnerId: chosenOwnerId ?? defaultOwnerId(family) };
}

/** What is kept for somebody else is not the viewer's to hide. */
export function chooseOwner(chosenOwnerId: string, { viewer }: EditorFamily): Changes {
  return { chosenOwnerId, ...(viewer && viewer.id !== chosenOwnerId && { privateChosen: false }) };
}

/** One pack is one person's cycle. */
export function countWholePacks(form: EditorForm, family: EditorFamily): Changes {
  return { packAccountingMode: 'WHOLE_PACKS', ...(!form.exclusiveToOwner && keepForOnePerson(form, family)) };
}

export function acceptSuggestion(
  suggestion: PackMedicineRecognition,
  form: EditorForm,
  family: EditorFamily,
  isNew: boolean,
): Changes {
  return {
    ...keepForOnePerson(form, family),
    packAccountingMode: 'WHOLE_PACKS',
    ...applyCyclePreset(suggestion.preset, isNew, {
      packSize: suggestion.packSize,
      activeUnits: suggestion.activeUnitsPerPack,
      placeboUnits: suggestion.placeboUnitsPerPack,
      pauseDays: suggestion.pauseDaysAfterPack,
    }),
    presetSuggestionDismissed: true,
  };
}

function fullPack(size: number): Changes {
  return { packSizeText: String(size), remainingText: String(size) };
}
