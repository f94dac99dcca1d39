import type { MedicationForm } from '@/domain/records/enumerations';

export const OFFLINE_CATALOG_FORM_BY_LETTER = {
  T: 'TABLET',
  C: 'CAPSULE',
  S: 'SYRUP',
  D: 'DROPS',
  P: 'SPRAY',
  O: 'OINTMENT',
  R: 'CREAM',
  G: 'GEL',
  W: 'POWDER',
  L: 'SOLUTION',
  I: 'INHALER',
  U: 'SUPPOSITORY',
  H: 'PATCH',
  V: 'VITAMINS',
  J: 'INJECTION',
} as const satisfies Record<string, MedicationForm>;

/**
 * Trade name, active substances, form, strength, units in a pack.
 *
 * The safety check reads the substances, so they are written as it knows them: iron, magnesium and the like by their
 * own names, with the salt in brackets where it would not be recognised ("Магний (аспарагинат)"). A tube, a bottle and
 * a spray are packs of 1; syrups and solutions are counted in millilitres, and drops "на холку" in pipettes.
 */
export type OfflineCatalogRow = readonly [
  tradeName: string,
  inn: string,
  formLetter: keyof typeof OFFLINE_CATALOG_FORM_BY_LETTER,
  dosageText: string,
  packSize: number,
];
