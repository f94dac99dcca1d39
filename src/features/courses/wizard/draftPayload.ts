import { isValidIsoDate } from '@/core/dates';
import { parseJson } from '@/core/parseJson';
import type { TitrationStep } from '@/domain/records/course';
import {
  DOSAGE_UNITS,
  MEAL_RELATIONS,
  MEDICATION_FORMS,
  STORAGE_CONDITIONS,
} from '@/domain/records/enumerations';
import { SCHEDULE_MODES } from './scheduleModes';
import { DURATION_PRESETS, type FilledIn, STEP_KEYS, type WizardForm } from './wizardForm';

type Accepts<Value> = (value: unknown) => value is Value;

const isText = (value: unknown) => typeof value === 'string';
const isSwitch = (value: unknown) => typeof value === 'boolean';
const isNumber = (value: unknown) => typeof value === 'number';
const isDate = (value: unknown): value is string => isText(value) && isValidIsoDate(value);

function isOneOf<Value extends string>(...values: readonly Value[]): Accepts<Value> {
  return (value): value is Value => values.some((known) => known === value);
}

function isListOf<Item>(isItem: Accepts<Item>): Accepts<Item[]> {
  return (value): value is Item[] => Array.isArray(value) && value.every(isItem);
}

const isWeekday = (value: unknown): value is number => isNumber(value) && value >= 1 && value <= 7;

function isStage(value: unknown): value is TitrationStep {
  const { doseAmount, doseText, durationValue, isCycles } = recordOf(value);
  const isTyped = (doseText ?? null) === null || isText(doseText);
  return isNumber(doseAmount) && isTyped && isNumber(durationValue) && isSwitch(isCycles);
}

const isStageList = isListOf(isStage);

/** Any of the form's values. Those that can be none may be null. */
function isPartOfForm(value: unknown): value is Partial<WizardForm> {
  const values = recordOf(value);
  return Object.entries(ACCEPTED).every(
    ([key, accepts]) => (values[key] ?? null) === null || accepts(values[key]),
  );
}

function isFilledIn(value: unknown): value is FilledIn {
  const { name, filled, replaced } = recordOf(value);
  return isText(name) && isPartOfForm(filled) && isPartOfForm(replaced);
}

/** What each value of a draft must be to count. */
const ACCEPTED: { [Key in keyof WizardForm]: Accepts<WizardForm[Key]> } = {
  stepKey: isOneOf(...STEP_KEYS),
  memberId: isText,
  courseVisibility: isOneOf('PRIVATE', 'SHARED'),
  shownMedicineId: isText,
  cabinetMedicineId: isText,
  editLinkedMedDetails: isSwitch,
  name: isText,
  filledIn: isFilledIn,
  form: isOneOf(...MEDICATION_FORMS),
  doseUnit: isOneOf(...DOSAGE_UNITS),
  scheduleMode: isOneOf(...SCHEDULE_MODES),
  daysOfWeek: isListOf(isWeekday),
  timesText: isText,
  doseAmount: isNumber,
  doseText: isText,
  mealRelation: isOneOf(...MEAL_RELATIONS),
  startDateIso: isDate,
  durationPreset: isOneOf(...DURATION_PRESETS),
  isDurationChosen: isSwitch,
  customDurationDays: isText,
  intervalDays: isText,
  intervalHours: isText,
  takeDays: isText,
  pauseDays: isText,
  repeatCount: isNumber,
  pauseStartMode: isOneOf('FROM_PLANNED_CYCLE_END', 'FROM_ACTUAL_INTAKE'),
  prnMinHours: isText,
  prnMaxPerDay: isText,
  prnCondition: isText,
  titrationEnabled: isSwitch,
  titrationSteps: (value): value is TitrationStep[] => isStageList(value) && value.length > 0,
  remainingUnits: isText,
  packSize: isText,
  autoAddToCabinet: isSwitch,
  cabinetExpiryIso: isText,
  cabinetStorage: isOneOf(...STORAGE_CONDITIONS),
  cabinetGtin: isText,
  cabinetBatch: isText,
  cabinetStrength: isText,
  cabinetComposition: isText,
  cabinetInn: isText,
  cabinetManufacturer: isText,
  cabinetPhotoUrl: isText,
  overrideQuietHours: isSwitch,
};

/** Gives what a draft holds of the form. A damaged draft gives what is left of it. */
export function readDraftForm(payloadJson: string | undefined): Partial<WizardForm> {
  const draft = withChosenLength(acceptedValues(parsePayload(payloadJson), ACCEPTED));
  const { filledIn } = draft;
  return filledIn
    ? { ...draft, filledIn: { ...filledIn, replaced: withChosenLength(filledIn.replaced) } }
    : draft;
}

/** Older drafts hold a month that nobody chose, and the oldest don't say whether somebody did. */
function withChosenLength(values: Partial<WizardForm>): Partial<WizardForm> {
  const { durationPreset, isDurationChosen } = values;
  if (durationPreset === '30' && !isDurationChosen) return { ...values, durationPreset: 'forever' };
  return durationPreset ? { isDurationChosen: true, ...values } : values;
}

/** The step on which the draft was saved, counted from 1. */
export function readDraftStep(payloadJson: string): number {
  const { step } = parsePayload(payloadJson);
  return isNumber(step) ? step : 1;
}

function acceptedValues<Form extends object>(
  payload: Record<string, unknown>,
  accepted: { [Key in keyof Form]: Accepts<Form[Key]> },
): Partial<Form> {
  const form: Partial<Form> = {};
  for (const key in accepted) {
    const value = payload[key];
    if (accepted[key](value)) form[key] = value;
  }
  return form;
}

function parsePayload(payloadJson = '{}'): Record<string, unknown> {
  return recordOf(parseJson(payloadJson));
}

function recordOf(value: unknown): Record<string, unknown> {
  return typeof value === 'object' && value !== null ? { ...value } : {};
}
