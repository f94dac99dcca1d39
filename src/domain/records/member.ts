import type { IntakeVisibility, MemberRole } from './enumerations';

/** What only pets have. `species` holds the word as shown when it was entered, in whatever language that was. */
export interface PetMeta {
  species: string;
  breed?: string;
  passportNumber?: string;
  chipNumber?: string;
  clinicName?: string;
  targetWeightMinKg?: number;
  targetWeightMaxKg?: number;
}

/** A person or a pet of the family. Archived members stay in the list. */
export interface FamilyMember {
  id: string;
  name: string;
  role: MemberRole;
  hasOwnDevice: boolean;
  /** The account's e-mail, trimmed and in lower case, or "". Never a placeholder address of a social sign-in. */
  contact: string;
  initials: string;
  /** True on exactly the member that is this device's user. */
  isCurrentUser: boolean;
  isArchived: boolean;
  /** A picture as a data URI. */
  avatarBase64: string | null;
  avatarLocalKey?: string;
  avatarIconKey?: string | null;
  accountUserId?: string;
  birthDateIso?: string | null;
  allergies?: string[];
  notes?: string;
  petMeta?: PetMeta;
  caregiverMemberIds?: string[];
  /** Absent reads as FAMILY_VIEW; a dependent counts as FAMILY_SUPERVISED whatever stands here. */
  intakeVisibility?: IntakeVisibility;
  updatedAtEpochMs?: number;
}
