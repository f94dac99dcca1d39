import type { TextKey } from '@/core/textKeys';
import { getPetSpeciesShortLabel, type PetSpeciesOption } from '@/design/avatars/petSpecies';
import type { MemberRole } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { folded } from '@/domain/records/storedTexts';

export type ProfileType = 'adult' | 'no_device' | 'child' | 'pet';

export const PROFILE_TYPE_OPTIONS: readonly {
  key: ProfileType;
  label: TextKey<'family'>;
  icon: string;
  defaultRole: MemberRole;
}[] = [
  {
    key: 'adult',
    label: 'newMember.profileTypes.adult',
    icon: 'fam-adult',
    defaultRole: 'MEMBER_WITH_DEVICE',
  },
  {
    key: 'no_device',
    label: 'newMember.profileTypes.noDevice',
    icon: 'fam-senior',
    defaultRole: 'ADULT_NO_DEVICE',
  },
  { key: 'child', label: 'newMember.profileTypes.child', icon: 'fam-child', defaultRole: 'CHILD_NO_DEVICE' },
  { key: 'pet', label: 'newMember.profileTypes.pet', icon: 'fam-pet', defaultRole: 'PET_NO_DEVICE' },
];

/** One of the three at most: a new picture takes the place of the whole object. */
export type ChosenPicture = Partial<Record<'avatarBase64' | 'avatarLocalKey' | 'avatarIconKey', string>>;

/** Numbers and lists are kept as typed. */
export interface NewMemberForm {
  type: ProfileType;
  role: MemberRole;
  picture: ChosenPicture;
  name: string;
  /** "YYYY-MM-DD", or empty. */
  birthDateIso: string;
  allergies: string;
  notes: string;
  /** An adult with a device gets an invitation. */
  invites: boolean;

  species: string;
  breed: string;
  firstWeight: string;
  leastWeight: string;
  greatestWeight: string;
  chipNumber: string;
  passportNumber: string;
  clinicName: string;
}

function defaultRoleOf(type: ProfileType): MemberRole {
  return PROFILE_TYPE_OPTIONS.find(({ key }) => key === type)?.defaultRole ?? 'MEMBER_WITH_DEVICE';
}

export function emptyForm(preset?: string): NewMemberForm {
  const type = preset === 'pet' ? 'pet' : 'adult';
  return {
    type,
    role: defaultRoleOf(type),
    picture: {},
    name: '',
    birthDateIso: '',
    allergies: '',
    notes: '',
    invites: true,
    species: getPetSpeciesShortLabel('cat'),
    breed: '',
    firstWeight: '',
    leastWeight: '',
    greatestWeight: '',
    chipNumber: '',
    passportNumber: '',
    clinicName: '',
  };
}

/** What only a pet can look like goes with the type; a photo and the portraits of people stay. */
export function withProfileType(form: NewMemberForm, type: ProfileType): NewMemberForm {
  const { avatarLocalKey, avatarIconKey } = form.picture;
  const isPetPicture = Boolean(avatarIconKey) || avatarLocalKey === 'barsik';
  return {
    ...form,
    type,
    role: defaultRoleOf(type),
    picture: type !== 'pet' && isPetPicture ? {} : form.picture,
  };
}

/** The species brings its picture along, unless the pet has a photo of its own. */
export function withSpecies(form: NewMemberForm, { shortLabel, icon }: PetSpeciesOption): NewMemberForm {
  const picture = form.picture.avatarBase64 ? form.picture : { avatarIconKey: icon };
  return { ...form, species: shortLabel, picture };
}

export function isSpecies(text: string, { shortLabel, label }: PetSpeciesOption): boolean {
  return folded(text) === folded(shortLabel) || folded(text) === folded(label);
}

/** What the picture of a pet depends on so far. */
export function petPreview({ picture, species }: NewMemberForm) {
  return { ...picture, role: 'PET_NO_DEVICE', petMeta: { species } } satisfies Partial<FamilyMember>;
}
