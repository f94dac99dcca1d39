import { roundToDecimals } from '@/core/numbers';
import type { DosageUnit, MedicationForm } from '../records/enumerations';
import { positiveOr } from '../records/storedNumbers';
import { folded } from '../records/storedTexts';

/** Which units a form is dosed in, in the order in which the unit picker offers them. */
export interface FormDosageRule {
  readonly allowedUnits: readonly DosageUnit[];
  readonly defaultUnit: DosageUnit;
  /** Units in a new pack. */
  readonly defaultPackSize: number;
}

/** How the dose selector behaves for a unit. */
export interface UnitDoseConfig {
  readonly defaultAmount: number;
  readonly step: number;
  readonly min: number;
  readonly max: number;
  readonly allowFractional: boolean;
  readonly presets: readonly number[];
}

export interface FormChangeDefaults {
  unit: DosageUnit;
  amount: number;
  packSize: number;
}

export interface IntakeDose {
  form: MedicationForm;
  doseUnit: DosageUnit;
  doseAmount: number;
  /** As printed on the pack: "500 mg", "0,5 г". */
  strengthText?: string | null;
  /** Names often carry the strength; it is read when the strength text has none. */
  medicineName?: string | null;
  /** The unit of the linked cabinet medicine. */
  cabinetDefaultUnit?: DosageUnit | null;
  /** Of what the dose comes out of, as is the next. */
  packSize?: number | null;
  remainingUnits?: number | null;
}

/** What a pack is taken to hold while nobody has said so. */
export const USUAL_PACK_SIZE = 30;

const formRule = (
  allowedUnits: readonly [DosageUnit, ...DosageUnit[]],
  defaultPackSize: number,
): FormDosageRule => ({ allowedUnits, defaultUnit: allowedUnits[0], defaultPackSize });

export const FORM_DOSAGE_RULES: Readonly<Record<MedicationForm, FormDosageRule>> = {
  TABLET: formRule(['TABLET', 'MG', 'MCG', 'G'], 30),
  CAPSULE: formRule(['CAPSULE', 'MG', 'MCG'], 30),
  SYRUP: formRule(['ML', 'SPOON', 'MG'], 100),
  DROPS: formRule(['DROP', 'ML', 'UNIT'], 30),
  SPRAY: formRule(['SPRAY', 'DOSE', 'MCG'], 120),
  INHALER: formRule(['DOSE', 'SPRAY', 'MCG'], 120),
  INJECTION: formRule(['ML', 'UNIT', 'MG', 'MCG'], 10),
  OINTMENT: formRule(['APPLICATION', 'G'], 30),
  CREAM: formRule(['APPLICATION', 'G'], 30),
  GEL: formRule(['APPLICATION', 'G'], 30),
  POWDER: formRule(['DOSE', 'G', 'MG', 'SPOON'], 20),
  SOLUTION: formRule(['ML', 'DROP', 'SPOON', 'MG'], 100),
  PATCH: formRule(['UNIT', 'MG', 'MCG'], 10),
  SUPPOSITORY: formRule(['UNIT', 'MG'], 10),
  VITAMINS: formRule(['TABLET', 'CAPSULE', 'DROP', 'UNIT', 'MCG', 'MG'], 60),
  CONSUMABLE: formRule(['UNIT'], 20),
};

const UNKNOWN_FORM_RULE = formRule(['TABLET', 'MG'], USUAL_PACK_SIZE);

const selector = (
  defaultAmount: number,
  step: number,
  [min, max]: readonly [number, number],
  allowFractional: boolean,
  presets: readonly number[],
): UnitDoseConfig => ({ defaultAmount, step, min, max, allowFractional, presets });

export const UNIT_DOSE_CONFIG: Readonly<Record<DosageUnit, UnitDoseConfig>> = {
  TABLET: selector(1, 0.25, [0.125, 20], true, [0.25, 0.5, 1, 1.5, 2]),
  CAPSULE: selector(1, 1, [1, 12], false, [1, 2, 3]),
  DROP: selector(5, 1, [1, 100], false, [2, 5, 10, 15, 20]),
  ML: selector(5, 1, [0.1, 1000], true, [2.5, 5, 10, 50, 100]),
  SPOON: selector(1, 0.5, [0.5, 10], true, [0.5, 1, 1.5, 2]),
  SPRAY: selector(1, 1, [1, 10], false, [1, 2, 3]),
  DOSE: selector(1, 1, [1, 10], false, [1, 2, 3]),
  APPLICATION: selector(1, 1, [1, 5], false, [1, 2]),
  UNIT: selector(1, 1, [1, 10_000], false, [1, 2, 5, 10]),
  MG: selector(100, 25, [0.5, 5000], true, [10, 50, 100, 250, 500]),
  MCG: selector(50, 25, [5, 5000], false, [25, 50, 100, 200]),
  G: selector(1, 0.5, [0.25, 100], true, [0.5, 1, 2, 5]),
};

/** A millilitre of syrup is a sip, one of an injection a syringe: the selector starts and steps accordingly. */
const MILLILITRE_CONFIG_BY_FORM: Partial<Record<MedicationForm, UnitDoseConfig>> = {
  SOLUTION: { ...UNIT_DOSE_CONFIG.ML, defaultAmount: 50, step: 5, presets: [10, 50, 100, 150, 200, 250] },
  INJECTION: { ...UNIT_DOSE_CONFIG.ML, defaultAmount: 1, step: 0.5, presets: [0.5, 1, 2, 5, 10] },
  SYRUP: { ...UNIT_DOSE_CONFIG.ML, defaultAmount: 5, step: 1, presets: [2.5, 5, 10, 15] },
};

const MASS_UNITS: ReadonlySet<DosageUnit> = new Set(['MG', 'MCG', 'G']);

/** Forms whose stock is counted in pieces or doses. */
const COUNTABLE_FORMS: ReadonlySet<MedicationForm> = new Set([
  'TABLET',
  'CAPSULE',
  'SPRAY',
  'INHALER',
  'PATCH',
  'SUPPOSITORY',
  'VITAMINS',
  'POWDER',
  'CONSUMABLE',
]);

const MEASURED_LIQUIDS: ReadonlySet<MedicationForm> = new Set(['SYRUP', 'SOLUTION', 'INJECTION']);
const SPOONED_LIQUIDS: ReadonlySet<MedicationForm> = new Set(['SYRUP', 'SOLUTION']);
const FORMS_STOCKED_IN_GRAMS: ReadonlySet<MedicationForm> = new Set(['OINTMENT', 'CREAM', 'GEL']);

const ML_PER_SPOON = 5;
const DROPS_PER_ML = 20;
const ML_PER_UNIT: Partial<Record<DosageUnit, number>> = {
  ML: 1,
  SPOON: ML_PER_SPOON,
  DROP: 1 / DROPS_PER_ML,
};
/** Stock is kept with two decimals. */
const FEWEST_UNITS = 0.01;
/** Outside these bounds the strength was read wrongly, or belongs to another medicine. */
const PLAUSIBLE_PIECES = { min: 0.125, max: 20 };

/** Nobody injects more units of insulin at once. */
const LARGEST_INSULIN_DOSE = 400;
/** More pieces of one medicine nobody keeps at home: 600 capsules are no rarity, 600 syringes are. */
const MOST_PIECES = { injections: 400, others: 1000 };

const UNIT_RATIOS: Partial<Record<`${DosageUnit}>${DosageUnit}`, (amount: number) => number>> = {
  'ML>SPOON': (amount) => amount / ML_PER_SPOON,
  'SPOON>ML': (amount) => amount * ML_PER_SPOON,
  'G>MG': (amount) => amount * 1000,
  'MG>G': (amount) => amount / 1000,
  'MG>MCG': (amount) => amount * 1000,
  'MCG>MG': (amount) => amount / 1000,
  'ML>DROP': (amount) => amount * DROPS_PER_ML,
  'DROP>ML': (amount) => amount / DROPS_PER_ML,
};

export function getAllowedUnitsForForm(form: MedicationForm): readonly DosageUnit[] {
  return ruleOf(form).allowedUnits;
}

export function getDefaultUnitForForm(form: MedicationForm): DosageUnit {
  return ruleOf(form).defaultUnit;
}

export function getDefaultPackSizeForForm(form: MedicationForm): number {
  return ruleOf(form).defaultPackSize;
}

export function ensureCompatibleUnit(form: MedicationForm, unit: DosageUnit): DosageUnit {
  const { allowedUnits, defaultUnit } = ruleOf(form);
  return allowedUnits.includes(unit) ? unit : defaultUnit;
}

/**
 * The unit in which stock, pack sizes and daily use are counted.
 *
 * 1. A medicine of the cabinet is counted in the unit chosen for it, a course without one in that of its dose.
 * 2. What such a course takes by the spoon comes out of a bottle of millilitres.
 * 3. Thirty tablets dosed in milligrams are not 30 mg, but pieces or millilitres as the form has them. So are vitamins
 *    dosed in units. Only ointments, creams and gels are stocked by weight.
 */
export function getStockUnit(
  form: MedicationForm,
  doseUnit: DosageUnit,
  cabinetDefaultUnit?: DosageUnit | null,
): DosageUnit {
  const unit = cabinetDefaultUnit || (doseUnit === 'SPOON' && SPOONED_LIQUIDS.has(form) ? 'ML' : doseUnit);
  if (!isContentUnit(form, unit)) return unit;
  return FORMS_STOCKED_IN_GRAMS.has(form) ? 'G' : getDefaultUnitForForm(form);
}

/** Tells whether the unit says how much a piece holds, and not how many there are. */
export function isContentUnit(form: MedicationForm, unit: DosageUnit): boolean {
  return isMassUnit(unit) || (unit === 'UNIT' && form === 'VITAMINS');
}

export function isMassUnit(unit: DosageUnit): boolean {
  return MASS_UNITS.has(unit);
}

export function isVolumeUnit(unit: DosageUnit): boolean {
  return entryOf(ML_PER_UNIT, unit) !== undefined;
}

/** Converts between drops, spoons and millilitres; null when either unit is another. */
export function convertVolume(amount: number, from: DosageUnit, to: DosageUnit): number | null {
  const [mlOfFrom, mlOfTo] = [entryOf(ML_PER_UNIT, from), entryOf(ML_PER_UNIT, to)];
  return mlOfFrom && mlOfTo ? roundToDecimals((amount * mlOfFrom) / mlOfTo, 3) : null;
}

export function getUnitDoseConfig(unit: DosageUnit): UnitDoseConfig {
  return entryOf(UNIT_DOSE_CONFIG, unit) ?? UNIT_DOSE_CONFIG.TABLET;
}

export function getUnitDoseConfigForForm(form: MedicationForm, unit: DosageUnit): UnitDoseConfig {
  return (unit === 'ML' && entryOf(MILLILITRE_CONFIG_BY_FORM, form)) || getUnitDoseConfig(unit);
}

/** What the editor fills in when the user picks another form. */
export function resolveOnFormChange(form: MedicationForm): FormChangeDefaults {
  const { defaultUnit, defaultPackSize } = ruleOf(form);
  return {
    unit: defaultUnit,
    amount: getUnitDoseConfigForForm(form, defaultUnit).defaultAmount,
    packSize: defaultPackSize,
  };
}

/** Gives the same amount in another unit; null where no ratio is known. */
export function convertDose(amount: number, from: DosageUnit, to: DosageUnit): number | null {
  const converted = entryOf(UNIT_RATIOS, `${from}>${to}`)?.(amount);
  // 1.1 × 1000 is a little more than 1100.
  return converted === undefined ? null : roundToDecimals(converted, 9);
}

/** Converts where a ratio is known and its result is a possible dose; otherwise the new unit's default. */
export function resolveDoseOnUnitChange(
  amount: number,
  previousUnit: DosageUnit,
  newUnit: DosageUnit,
): number {
  if (previousUnit === newUnit) return amount;
  const { min, max, defaultAmount, allowFractional } = getUnitDoseConfig(newUnit);
  const converted = entryOf(UNIT_RATIOS, `${previousUnit}>${newUnit}`)?.(amount);
  if (converted === undefined || !(converted >= min && converted <= max)) return defaultAmount;
  return allowFractional ? roundToEighth(converted) : Math.max(1, Math.round(converted));
}

const NUMBER = String.raw`(\d+(?:\.\d+)?)`;
const MASS_UNIT = '(мкг|mcg|µg|ug|мг|mg|г|g)';
/** Where a unit ends: "500 mg" and "500 mg/tab" name milligrams, "5 grains" no grams. */
const UNIT_END = String.raw`(?=$|[\s.,;)/+-])`;
const PER_VOLUME = new RegExp(String.raw`/\s*(?:\d+(?:\.\d+)?)?\s*(?:мл|ml|л|l)${UNIT_END}`);
const COMBINED_STRENGTH = new RegExp(
  String.raw`${NUMBER}\s*${MASS_UNIT}?\s*[/+]\s*${NUMBER}\s*${MASS_UNIT}${UNIT_END}`,
);
const SINGLE_STRENGTH = new RegExp(String.raw`${NUMBER}\s*${MASS_UNIT}${UNIT_END}`);

/**
 * Reads how many milligrams one piece holds. A strength per volume says nothing about a piece; of two
 * active ingredients ("875/125 mg") the first counts.
 */
export function parseSingleUnitStrengthMg(strengthText: string | null | undefined): number | null {
  return readStrength(strengthText)?.first ?? null;
}

/** In milligrams, of the first active ingredient and of both. */
function readStrength(strengthText: string | null | undefined): { first: number; both: number } | null {
  const text = folded(strengthText).replaceAll(',', '.');
  if (!text || PER_VOLUME.test(text)) return null;
  const [, amount, unit, otherAmount = '0', otherUnit = ''] =
    COMBINED_STRENGTH.exec(text) ?? SINGLE_STRENGTH.exec(text) ?? [];
  const first = toMilligrams(Number(amount), unit ?? otherUnit);
  return first > 0 ? { first, both: first + toMilligrams(Number(otherAmount), otherUnit) } : null;
}

/**
 * As in "4 000 анти-Ха МЕ/0,4 мл" and "2 тыс. МА", typed in whichever alphabet; the 3 of "D3 400 IU" is no thousands. In
 * Belarusian "ад" is also "from": "60 ад болю", "60 ад 3 гадоў".
 */
const UNITS_HELD = new RegExp(
  String.raw`(?:^|[^\p{L}\d])(\d{1,3}(?:[\s.,]\d{3})+|\d+(?:[.,]\d{1,2})?)\s*((?:тыс|мың)[\s.]*)?(?:(?:ант[иы]|anti)\S*|[мm][еeаa]|ед|ed|iu|u|units?|ад(?!\s+[\p{L}\d])|адз|[хx]б|әб|бірл)${UNIT_END}`,
  'u',
);
const DOTTED_UNIT = /(?<!\p{L})(\p{L})\.\s?(?=\p{L}(?!\p{L}))/gu;

/** Reads how many units one piece holds. */
function readUnits(strengthText: string | null | undefined): number | null {
  const text = folded(strengthText).replace(DOTTED_UNIT, '$1');
  const [, amount = '', thousands] = UNITS_HELD.exec(text) ?? [];
  const number = Number(amount.replace(/[\s.,](?=\d{3})/g, '').replace(',', '.'));
  return positiveOr(number * (thousands ? 1000 : 1), null);
}

/** How many units of stock one intake draws. */
export function resolveUnitsPerIntake(dose: IntakeDose): number {
  const { form, doseUnit, cabinetDefaultUnit } = dose;
  const amount = positiveOr(dose.doseAmount, 1);
  const stockUnit = getStockUnit(form, doseUnit, cabinetDefaultUnit);
  const volume = convertVolume(amount, doseUnit, stockUnit);
  if (volume !== null) return Math.max(FEWEST_UNITS, volume);
  const pieces = piecesByContent({ ...dose, doseAmount: amount });
  if (pieces !== null) return roundToEighth(pieces);
  const isMass = isMassUnit(doseUnit);
  // How much liquid a mass or ten units of insulin are depends on a concentration that nobody enters: one measured
  // intake. So it is with drops or millilitres out of pipettes and ampoules that are counted by the piece.
  const isUnknownVolume =
    (isMass && MEASURED_LIQUIDS.has(form)) ||
    (doseUnit === 'UNIT' && isVolumeUnit(stockUnit)) ||
    (stockUnit === 'UNIT' && isVolumeUnit(doseUnit));
  if (isUnknownVolume) return 1;
  const isCounted = !isMass || !COUNTABLE_FORMS.has(form);
  return isCounted ? Math.max(FEWEST_UNITS, roundToDecimals(amount, 3)) : 1;
}

/** Gives the pieces that a dose is by what one of them holds; null where the dose counts them, or nobody knows. */
export function piecesByContent(dose: IntakeDose): number | null {
  const { form, doseUnit, doseAmount } = dose;
  if (doseUnit === 'UNIT') return piecesOfUnits(dose);
  if (!isMassUnit(doseUnit) || !COUNTABLE_FORMS.has(form)) return null;
  const strength = readStrength(dose.strengthText) ?? readStrength(dose.medicineName);
  if (!strength) return null;
  const [ofFirst, ofBoth] = [strength.first, strength.both].map((mg) =>
    roundToDecimals(toMilligrams(doseAmount, doseUnit) / mg, 6),
  );
  // Of 875/125 mg, one tablet is prescribed as 875 mg or as 1000 mg.
  const pieces = Number.isInteger(ofBoth) && !Number.isInteger(ofFirst) ? ofBoth : ofFirst;
  const isPlausible = pieces >= PLAUSIBLE_PIECES.min && pieces <= PLAUSIBLE_PIECES.max;
  return isPlausible ? pieces : null;
}

/**
 * 4000 units of a blood thinner are one of ten syringes, 2000 of vitamin D one capsule.
 *
 * 1. Small doses are counted by the unit, whatever the pack: five pens of insulin are entered as 5, 300 or 1500.
 * 2. So are those from a stock that somebody has entered in units: 60 capsules as 120,000.
 * 3. Any other dose is as many whole pieces as it takes by the strength, or one.
 */
function piecesOfUnits(dose: IntakeDose): number | null {
  const { form, doseAmount, packSize, remainingUnits } = dose;
  const isInjection = form === 'INJECTION';
  const isSmall = doseAmount <= (isInjection ? LARGEST_INSULIN_DOSE : PLAUSIBLE_PIECES.max);
  const stock = Math.max(positiveOr(packSize, 0), positiveOr(remainingUnits, 0));
  if (isSmall || form === 'CONSUMABLE' || (isInjection && stock === 0)) return null;

  if (stock > (isInjection ? MOST_PIECES.injections : MOST_PIECES.others)) return doseAmount;
  const strength = readUnits(dose.strengthText) ?? readUnits(dose.medicineName) ?? doseAmount;
  const pieces = Math.ceil(doseAmount / strength);
  return pieces <= PLAUSIBLE_PIECES.max ? pieces : 1;
}

function toMilligrams(amount: number, unit: string): number {
  switch (unit) {
    case 'MCG':
    case 'мкг':
    case 'mcg':
    case 'µg':
    case 'ug':
      return amount / 1000;
    case 'G':
    case 'г':
    case 'g':
      return amount * 1000;
    default:
      return amount;
  }
}

function ruleOf(form: MedicationForm): FormDosageRule {
  return entryOf(FORM_DOSAGE_RULES, form) ?? UNKNOWN_FORM_RULE;
}

/** Newer versions may send forms and units that this one does not know, so any entry may be missing. */
function entryOf<Key extends string, Value>(
  table: Readonly<Partial<Record<Key, Value>>>,
  key: Key,
): Value | undefined {
  return Object.hasOwn(table, key) ? table[key] : undefined;
}

/** Halves go up. */
function roundToEighth(value: number): number {
  return Math.round(value * 8) / 8;
}
