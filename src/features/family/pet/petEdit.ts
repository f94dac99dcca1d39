import type { LocaleCode } from '@/core/languages';
import { formatNumberLocalized, readTypedNumber } from '@/core/numbers';
import { tCore } from '@/core/texts';
import {
  getLocalizedPetSpeciesOptions,
  type PetSpeciesOption,
  resolvePetSpeciesIcon,
} from '@/design/avatars/petSpecies';
import {
  FIGURE_RULES,
  type FigureRule,
  optionalFigureFault,
  readFigure,
} from '@/domain/intakes/typedFigures';
import { firstLetters } from '@/domain/members/names';
import type { FamilyMember } from '@/domain/records/member';
import { numberOr } from '@/domain/records/storedNumbers';
import { folded, trimmed } from '@/domain/records/storedTexts';

/** A pet's details while they are edited, as they are typed. */
export interface PetEdit {
  name: string;
  speciesId: PetSpeciesOption['id'];
  /** Holds for the species "other". */
  customSpecies: string;
  breed: string;
  /** "YYYY-MM-DD", or empty. */
  birthDateIso: string;
  passportNumber: string;
  chipNumber: string;
  clinicName: string;
  leastWeight: string;
  greatestWeight: string;
}

export function petEditOf(pet: FamilyMember, locale: LocaleCode): PetEdit {
  const { petMeta } = pet;
  const icon = resolvePetSpeciesIcon(pet);
  const speciesId =
    getLocalizedPetSpeciesOptions(locale).find((option) => option.icon === icon)?.id ?? 'other';
  const weightText = (weight: unknown) => {
    const kg = numberOr(weight, null);
    return kg === null ? '' : formatNumberLocalized(kg, 3, locale);
  };
  return {
    name: pet.name,
    speciesId,
    customSpecies: speciesId === 'other' ? trimmed(petMeta?.species) : '',
    breed: trimmed(petMeta?.breed),
    birthDateIso: trimmed(pet.birthDateIso),
    passportNumber: trimmed(petMeta?.passportNumber),
    chipNumber: trimmed(petMeta?.chipNumber),
    clinicName: trimmed(petMeta?.clinicName),
    leastWeight: weightText(petMeta?.targetWeightMinKg),
    greatestWeight: weightText(petMeta?.targetWeightMaxKg),
  };
}

/**
 * Gives the pet as it was edited. What the form does not show stays.
 *
 * 1. The species is kept as the word that was shown for it.
 * 2. The cat's portrait goes when the pet is no cat any more.
 * 3. Another species brings its own picture; a photo, or a picture chosen for the same species, stays.
 */
export function applyPetEdit(pet: FamilyMember, edit: PetEdit, locale: LocaleCode): FamilyMember {
  const name = edit.name.trim();
  const option = getLocalizedPetSpeciesOptions(locale).find(({ id }) => id === edit.speciesId);
  const icon = option?.icon ?? 'fam-pet';
  const named = edit.speciesId === 'other' ? edit.customSpecies.trim() : option?.shortLabel;
  const species = named || tCore('common.pet', { ns: 'family', lng: locale });

  const isSameSpecies = folded(species) === folded(pet.petMeta?.species);
  const hasChosenPicture = Boolean(pet.avatarIconKey || pet.avatarLocalKey);
  const keepsPicture = Boolean(pet.avatarBase64) || (isSameSpecies && hasChosenPicture);
  return {
    ...pet,
    name,
    initials: petInitials(name),
    birthDateIso: edit.birthDateIso.trim() || null,
    avatarLocalKey: icon === 'fam-pet-cat' ? pet.avatarLocalKey : undefined,
    avatarIconKey: keepsPicture ? pet.avatarIconKey : icon,
    petMeta: {
      ...pet.petMeta,
      species,
      breed: filled(edit.breed),
      passportNumber: filled(edit.passportNumber),
      chipNumber: filled(edit.chipNumber),
      clinicName: filled(edit.clinicName),
      targetWeightMinKg: readWeight(edit.leastWeight),
      targetWeightMaxKg: readWeight(edit.greatestWeight),
    },
  };
}

/** Says what is wrong with the bounds of a pet's weight, either of which may be left empty. */
export function targetWeightFault({
  leastWeight,
  greatestWeight,
}: Pick<PetEdit, 'leastWeight' | 'greatestWeight'>): string | null {
  return (
    optionalFigureFault(leastWeight, FIGURE_RULES.weight) ??
    optionalFigureFault(greatestWeight, greatestWeightRule(leastWeight))
  );
}

/** No pet is healthy from 5.5 to 4 kg. */
export function greatestWeightRule(leastWeight: string): FigureRule {
  const { weight } = FIGURE_RULES;
  return { ...weight, min: readFigure(leastWeight, weight) ?? weight.min };
}

/** "TS" for "Tom Sawyer", "TO" for "Tom". */
function petInitials(name: string): string {
  return /\s/.test(name) ? firstLetters(name) : Array.from(name).slice(0, 2).join('').toUpperCase();
}

function filled(text: string): string | undefined {
  return text.trim() || undefined;
}

/** What is no number is none. */
function readWeight(text: string): number | undefined {
  const weight = text.trim() ? readTypedNumber(text) : Number.NaN;
  return Number.isFinite(weight) ? weight : undefined;
}
