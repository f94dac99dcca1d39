import type { TextKey } from '@/core/textKeys';
import type { CareEventType } from '@/domain/records/enumerations';

export const PERSON_CARE_EVENT_TYPES: readonly CareEventType[] = [
  'PROCEDURE',
  'DOCTOR_VISIT',
  'LAB_TEST',
  'VACCINATION',
];

export const PET_CARE_EVENT_TYPES: readonly CareEventType[] = [
  'PROCEDURE',
  'VET_VISIT',
  'FLEA_TICK',
  'DEWORMING',
  'VACCINATION',
  'LAB_TEST',
];

/** What a type becomes when the event moves on to somebody who has no such events. */
export const CARE_EVENT_COUNTERPARTS: Readonly<Partial<Record<CareEventType, CareEventType>>> = {
  DOCTOR_VISIT: 'VET_VISIT',
  VET_VISIT: 'DOCTOR_VISIT',
  FLEA_TICK: 'PROCEDURE',
  DEWORMING: 'PROCEDURE',
};

/** In days; null: one time. */
export const CARE_EVENT_DEFAULT_REPEAT_DAYS: Readonly<Record<CareEventType, number | null>> = {
  PROCEDURE: 7,
  FLEA_TICK: 30,
  DEWORMING: 90,
  VACCINATION: 365,
  VET_VISIT: null,
  DOCTOR_VISIT: null,
  LAB_TEST: null,
};

export const CARE_EVENT_REPEAT_PRESETS: readonly { label: TextKey<'today'>; days: number | null }[] = [
  { label: 'careEventForm.repeatPresets.once', days: null },
  { label: 'careEventForm.repeatPresets.daily', days: 1 },
  { label: 'careEventForm.repeatPresets.everyOtherDay', days: 2 },
  { label: 'careEventForm.repeatPresets.weekly', days: 7 },
  { label: 'careEventForm.repeatPresets.every14Days', days: 14 },
  { label: 'careEventForm.repeatPresets.every30Days', days: 30 },
  { label: 'careEventForm.repeatPresets.every90Days', days: 90 },
  { label: 'careEventForm.repeatPresets.yearly', days: 365 },
];

export const CARE_EVENT_TIME_PRESETS: readonly string[] = ['09:00', '12:00', '18:00', '21:00'];

interface Examples {
  person: TextKey<'today'>;
  pet: TextKey<'today'>;
}

function forBoth(example: TextKey<'today'>): Examples {
  return { person: example, pet: example };
}

/** What stands in the empty title field. */
export const CARE_EVENT_EXAMPLES: Readonly<Record<CareEventType, Examples>> = {
  PROCEDURE: {
    person: 'careEventForm.placeholders.procedureHuman',
    pet: 'careEventForm.placeholders.procedurePet',
  },
  VET_VISIT: forBoth('careEventForm.placeholders.vetVisit'),
  DOCTOR_VISIT: forBoth('careEventForm.placeholders.doctorVisit'),
  FLEA_TICK: forBoth('careEventForm.placeholders.fleaTick'),
  DEWORMING: forBoth('careEventForm.placeholders.deworming'),
  VACCINATION: {
    person: 'careEventForm.placeholders.vaccinationHuman',
    pet: 'careEventForm.placeholders.vaccinationPet',
  },
  LAB_TEST: {
    person: 'careEventForm.placeholders.labTestHuman',
    pet: 'careEventForm.placeholders.labTestPet',
  },
};
