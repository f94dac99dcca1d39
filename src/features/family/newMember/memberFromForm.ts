import { readTypedNumber, roundToDecimals } from '@/core/numbers';
import { tCore } from '@/core/texts';
import { resolvePetSpeciesIcon } from '@/design/avatars/petSpecies';
import { deriveMemberInitials } from '@/domain/members/memberIdentity';
import type { FamilyMember, PetMeta } from '@/domain/records/member';
import type { NewMemberForm } from './newMemberForm';

/** The record of what was typed. Absent is what nobody filled in. */
export function memberFromForm(form: NewMemberForm): Omit<FamilyMember, 'id'> {
  const name = form.name.trim();
  const { avatarBase64 = null, avatarLocalKey, avatarIconKey = null } = form.picture;
  const petMeta = form.type === 'pet' ? petMetaFromForm(form) : undefined;
  return {
    name,
    role: form.role,
    hasOwnDevice: form.role === 'HELPER' || form.role === 'MEMBER_WITH_DEVICE',
    contact: '',
    initials: deriveMemberInitials(name),
    isCurrentUser: false,
    isArchived: false,
    avatarBase64,
    avatarLocalKey,
    avatarIconKey:
      petMeta && !avatarBase64 && !avatarLocalKey ? (avatarIconKey ?? speciesIcon(petMeta)) : null,
    birthDateIso: form.birthDateIso || null,
    allergies: listOf(form.allergies),
    notes: filled(form.notes),
    petMeta,
  };
}

/** The weight that the pet's chart begins with, or null: without a sensible number there is none. */
export function firstWeightKg({ type, firstWeight }: NewMemberForm): number | null {
  const weight = type === 'pet' ? roundToDecimals(readTypedNumber(firstWeight), 2) : 0;
  return weight > 0 ? weight : null;
}

/** By the species alone: beside one that is not known, a breed decides nothing. */
function speciesIcon({ species }: PetMeta): string {
  return resolvePetSpeciesIcon({ petMeta: { species } });
}

function petMetaFromForm(form: NewMemberForm): PetMeta {
  return {
    species: form.species.trim() || tCore('common.pet', { ns: 'family' }),
    breed: filled(form.breed),
    passportNumber: filled(form.passportNumber),
    chipNumber: filled(form.chipNumber),
    clinicName: filled(form.clinicName),
    targetWeightMinKg: weightOf(form.leastWeight),
    targetWeightMaxKg: weightOf(form.greatestWeight),
  };
}

function weightOf(text: string): number | undefined {
  const weight = readTypedNumber(text);
  return weight > 0 ? weight : undefined;
}

function filled(text: string): string | undefined {
  return text.trim() || undefined;
}

function listOf(text: string): string[] {
  return text
    .split(',')
    .map((item) => item.trim())
    .filter(Boolean);
}
