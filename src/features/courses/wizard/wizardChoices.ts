import { tCore } from '@/core/texts';
import type { MedicationForm } from '@/domain/records/enumerations';

/** The forms that are offered before the user asks for all. */
export const PRIMARY_FORMS: readonly MedicationForm[] = [
  'TABLET',
  'CAPSULE',
  'SOLUTION',
  'INJECTION',
  'DROPS',
  'SYRUP',
  'OINTMENT',
  'SPRAY',
];

/** Forms that have nothing to do with meals. */
export const NON_ORAL_FORMS: readonly MedicationForm[] = [
  'SOLUTION',
  'INJECTION',
  'OINTMENT',
  'CREAM',
  'GEL',
  'PATCH',
  'SUPPOSITORY',
  'CONSUMABLE',
];

interface TimePreset {
  readonly times: readonly string[];
  /** In the current language whenever it is read. */
  readonly label: string;
}

export const TIME_PRESETS: readonly TimePreset[] = [
  ['08:30'],
  ['08:30', '20:30'],
  ['08:30', '14:00', '20:30'],
].map((times) => ({
  times,
  get label() {
    return tCore('wizard.timePresets.perDay', { ns: 'cabinet', count: times.length });
  },
}));
