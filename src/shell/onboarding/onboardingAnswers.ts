import { isValidHHmm } from '@/core/dates';
import { SUPPORTED_LOCALE_CODES } from '@/core/languages';
import { type TextOptions, tCore } from '@/core/texts';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';

/** The fields as they are filled in. All but the switch may stay empty. */
export interface OnboardingAnswers {
  ownerName: string;
  spaceName: string;
  memberName: string;
  medicationName: string;
  /** "HH:mm". */
  intakeTime: string;
  isMasked: boolean;
}

export const DEFAULT_INTAKE_TIME = '08:30';

/** Starts with what the family holds already. Names that the app gave are nobody's answer: their fields stay empty. */
export function initialAnswers({ members, spaceName, reminderSettings }: AppSnapshot): OnboardingAnswers {
  return {
    ownerName: chosenName(findOwner(members)?.name, ownerDefaults),
    spaceName: chosenName(spaceName, spaceDefaults),
    memberName: '',
    medicationName: '',
    intakeTime: DEFAULT_INTAKE_TIME,
    isMasked: reminderSettings.privacyLockscreenMasked,
  };
}

export function findOwner(members: readonly FamilyMember[]): FamilyMember | undefined {
  return members.find((member) => member.isCurrentUser) ?? members[0];
}

export function timeOrDefault(intakeTime: string): string {
  return isValidHHmm(intakeTime) ? intakeTime.trim() : DEFAULT_INTAKE_TIME;
}

type DefaultNames = (lng: TextOptions['lng']) => string[];

// The family may have been started in another language, and by an early version, which gave sample names.
const ownerDefaults: DefaultNames = (lng) => [
  tCore('defaults.you', { lng }),
  tCore('onboarding.legacySeedOwner', { ns: 'auth', lng }),
];
const spaceDefaults: DefaultNames = (lng) => [
  tCore('defaults.mySpace', { lng }),
  tCore('onboarding.legacySeedSpace', { ns: 'auth', lng }),
];

function chosenName(name: string | undefined, defaultsIn: DefaultNames): string {
  const isDefault = SUPPORTED_LOCALE_CODES.flatMap(defaultsIn).includes(name?.trim() ?? '');
  return isDefault || !name?.trim() ? '' : name;
}
