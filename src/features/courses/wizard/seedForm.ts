import { todayIso } from '@/core/dates';
import { tCore } from '@/core/texts';
import { getExclusiveOwnerId } from '@/domain/cabinet/ownership';
import { isSpotOn, PIPETTE } from '@/domain/cabinet/spotOn';
import { ensureCompatibleUnit, resolveOnFormChange, USUAL_PACK_SIZE } from '@/domain/intakes/doseRules';
import { numberText } from '@/domain/intakes/typedFigures';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { withFilledIn, withoutFilledIn } from './filledIn';
import { withDose, withDoseUnit, withMedicationForm } from './formChanges';
import {
  mealValuesOf,
  pauseAfterPack,
  valuesOfMedicine,
  visibilityWith,
  wholePackValues,
  withMedicine,
  withoutMedicine,
} from './medicineChoice';
import { isSameMedicine } from './sameMedicine';
import { firstStages, withFollowingStages, withStagesInUnit } from './titrationStages';
import { findItemOwner, findMedicine, mayEnterFor, usualVisibility, type WizardFamily } from './wizardFamily';
import type { StepKey, WizardForm } from './wizardForm';
import { readWizardParams, type WizardStart } from './wizardParams';

const NO_MEDICINE = readWizardParams({});

/**
 * Fills in the form as the wizard opens. What a draft holds comes first, then the cabinet medicine that the wizard was
 * opened for, then what the scanner read, then what most courses are.
 */
export function seedWizardForm(
  start: WizardStart,
  family: WizardFamily,
  draft: Partial<WizardForm>,
): WizardForm {
  const { fromScan } = start;
  const opened = openedForm(start, family);
  // Whoever comes from the child's medicine and enters another one still enters it for the child.
  const { memberId, courseVisibility } = { ...opened, ...draft };
  const empty = { ...openedForm({ ...NO_MEDICINE, memberId }, family), courseVisibility };
  const seeded = { ...(opened.name || fromScan ? withFilledIn(opened, empty) : opened), ...draft };
  // Older drafts don't say what their medicine had filled in.
  const linked = findMedicine(family, draft.cabinetMedicineId);
  if (linked && !seeded.filledIn) seeded.filledIn = withMedicine(empty, linked, family).filledIn;
  return { ...seeded, doseUnit: ensureCompatibleUnit(seeded.form, seeded.doseUnit) };
}

function openedForm(start: WizardStart, family: WizardFamily): WizardForm {
  const medicine = findMedicine(family, start.cabinetId);
  const scanned = start.form && {
    ...resolveOnFormChange(start.form),
    ...(isSpotOn(start.form, start.name, start.strength) && PIPETTE),
  };
  const packSize = numberText(start.packSize ?? scanned?.packSize ?? USUAL_PACK_SIZE);
  return withFollowingStages({
    stepKey: firstStep(start, family, medicine),
    memberId: firstMember(start, family, medicine),
    courseVisibility: start.isPrivate ? 'PRIVATE' : usualVisibility(family, medicine),
    shownMedicineId: null,
    cabinetMedicineId: null,
    editLinkedMedDetails: false,
    name: start.name,
    filledIn: null,
    form: start.form ?? 'TABLET',
    doseUnit: scanned?.unit ?? 'TABLET',
    scheduleMode: 'DAILY',
    daysOfWeek: [1, 3, 5],
    timesText: '08:30, 20:30',
    doseAmount: scanned?.amount ?? 1,
    doseText: null,
    mealRelation: 'WITH_MEAL',
    startDateIso: todayIso(),
    durationPreset: 'forever',
    isDurationChosen: false,
    customDurationDays: '21',
    intervalDays: '2',
    intervalHours: '8',
    takeDays: '21',
    pauseDays: '7',
    repeatCount: null,
    pauseStartMode: 'FROM_PLANNED_CYCLE_END',
    prnMinHours: '6',
    prnMaxPerDay: '3',
    prnCondition: tCore('wizard.defaults.prnCondition', { ns: 'cabinet' }),
    titrationEnabled: false,
    titrationSteps: firstStages(1),
    remainingUnits: packSize,
    packSize,
    autoAddToCabinet: true,
    cabinetStorage: 'ROOM',
    ...packValues(start),
    overrideQuietHours: false,
    ...(start.form && mealValuesOf(start.form)),
    ...(medicine && {
      ...valuesOfMedicine(medicine, family),
      autoAddToCabinet: false,
      ...wholePackValues(medicine),
      ...cycleOf(medicine),
    }),
  });
}

/**
 * Fills in the medicine that the wizard was opened for when it comes into the cabinet only afterwards. What else was
 * entered meanwhile stays.
 */
export function withLateMedicine(
  form: WizardForm,
  medicine: CabinetMedicine,
  start: WizardStart,
  family: WizardFamily,
): WizardForm {
  const owner = findItemOwner(medicine, family);
  const linked = {
    ...form,
    ...valuesOfMedicine(medicine, family),
    autoAddToCabinet: false,
    courseVisibility: visibilityWith(medicine, form, family),
    ...(!start.memberId && owner && { memberId: owner.id }),
    stepKey: firstStep(start, family, medicine),
  };
  return withFilledIn(withStagesInUnit(linked, form.doseUnit), { ...form, memberId: linked.memberId });
}

/**
 * Fills in what the scanner has read, in place of the medicine that was there. What the user has entered himself stays;
 * so does the dose, unless it was that of another form. A scan of the same medicine corrects only what it has found.
 */
export function withScan(form: WizardForm, scan: WizardStart): WizardForm {
  const former = withoutFilledIn(form);
  const name = scan.name || form.name;
  const isSame = isSameMedicine(
    { name, strength: scan.strength },
    { name: form.name, strength: form.cabinetStrength },
  );
  const kept = withoutMedicine(isSame ? form : former);
  const scannedForm = scan.form ?? kept.form;
  const formed = withMedicationForm(kept, scannedForm);
  const dosed = isSpotOn(scannedForm, name, scan.strength)
    ? withDose(withDoseUnit(formed, PIPETTE.unit), PIPETTE.amount, null)
    : formed;
  const packSize = scan.packSize === undefined ? dosed.packSize : numberText(scan.packSize);
  const isFullPack = form.cabinetMedicineId !== null || dosed.remainingUnits === dosed.packSize;
  const read = Object.entries(packValues(scan)).filter(([, value]) => value || !isSame);
  const scanned: WizardForm = {
    ...dosed,
    ...Object.fromEntries(read),
    stepKey: 'med',
    name,
    packSize,
    remainingUnits: isFullPack ? packSize : dosed.remainingUnits,
  };
  return withFilledIn(scanned, former);
}

/** What the scanner read from the pack. */
function packValues(start: WizardStart) {
  return {
    cabinetExpiryIso: start.expiryIso,
    cabinetGtin: start.gtin,
    cabinetBatch: start.batch,
    cabinetStrength: start.strength,
    cabinetComposition: start.composition,
    cabinetInn: start.inn,
    cabinetManufacturer: start.manufacturer,
    cabinetPhotoUrl: start.photoUrl,
  } satisfies Partial<WizardForm>;
}

function cycleOf(medicine: CabinetMedicine): Partial<WizardForm> {
  return medicine.packCyclePreset === 'CYCLE_21_7'
    ? { scheduleMode: 'COURSE', pauseDays: pauseAfterPack(medicine) }
    : {};
}

function firstMember(
  { memberId }: WizardStart,
  family: WizardFamily,
  medicine: CabinetMedicine | undefined,
): string {
  const reservedFor = medicine?.exclusiveToOwner ? getExclusiveOwnerId(medicine) : null;
  return reservedFor || memberId || findItemOwner(medicine, family)?.id || family.viewer?.id || 'member_self';
}

/** Leaves out what is known already: for whom, or which medicine. The first step says for whom the user may not. */
function firstStep(start: WizardStart, family: WizardFamily, medicine: CabinetMedicine | undefined): StepKey {
  const { memberId, draftId, fromScan, name } = start;
  if (!mayEnterFor(firstMember(start, family, medicine), family)) return 'who';
  if (medicine && !draftId) {
    const isMemberKnown = memberId || findItemOwner(medicine, family) || family.activeMembers.length <= 1;
    return isMemberKnown ? 'schedule' : 'who';
  }
  return (fromScan && name) || (memberId && !draftId) ? 'med' : 'who';
}
