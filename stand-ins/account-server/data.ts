import { randomBytes } from 'node:crypto';
import type { CatalogMedicine, PushRegistrationBody, ServerReminder } from '@/data/server/types';
import { createVault, type Vault } from './sync/vault';

/** All that the server knows, as plain JSON. */
export interface ServerData {
  users: User[];
  sessions: Session[];
  spaces: Space[];
  invites: Invite[];
  reminders: Reminder[];
  medicines: (CatalogMedicine & { gtin?: string })[];
  photos: { id: string; userId: string; dataUri: string }[];
  feedback: object[];
}

export interface User {
  id: string;
  email: string;
  displayName: string;
  emailVerified: boolean;
  avatarBase64: string;
  /** A locale code of the app. */
  locale: string;
  identities: { provider: string; subject: string; email: string }[];
  passkeys: Passkey[];
  /** The family the user is in. */
  spaceId: string;
  /** What only the user may see; it follows him from family to family. */
  vault: Vault;
  /** The settings of his own that only a full exchange carries. */
  ownSettings: object;
  pushDevices: Partial<PushRegistrationBody>[];
  webReminders: ServerReminder[];
}

export interface Passkey {
  id: string;
  label: string;
  /** SPKI in base64url. */
  publicKey: string;
  createdAtEpochMs: number;
  lastUsedEpochMs: number | null;
}

export interface Session {
  id: string;
  userId: string;
  deviceName: string;
  createdAtEpochMs: number;
  accessToken: string;
  expiresAtEpochMs: number;
  refreshToken: string;
  /** The last renewal: asked again by the same attempt, it is answered again. */
  renewed?: { refreshToken: string; attemptId: string };
}

/** A family with its shared data. Everybody has one of his own, to which he returns when he leaves another. */
export interface Space {
  id: string;
  ownerUserId: string;
  /** Without the owner's entry while he is away in another family. */
  members: { userId: string; role: string }[];
  /** Who began it, until he leaves it to others. */
  soloUserId: string | null;
  vault: Vault;
}

export interface Invite {
  token: string;
  spaceId: string;
  role: string;
  targetMemberId: string | null;
  expiresAtEpochMs: number;
  usedByUserId: string | null;
}

export interface Reminder {
  id: string;
  spaceId: string;
  fromUserId: string;
  /** Null: everybody else in the family. */
  toUserId: string | null;
  targetMemberName: string;
  medicationName: string;
  message: string;
  slotId: string;
  createdAtEpochMs: number;
  ackedAtEpochMs: number | null;
}

export function createServerData(): ServerData {
  return {
    users: [],
    sessions: [],
    spaces: [],
    invites: [],
    reminders: [],
    medicines: [],
    photos: [],
    feedback: [],
  };
}

export function randomId(prefix: string): string {
  return `${prefix}_${randomBytes(12).toString('hex')}`;
}

export function addUser(data: ServerData, known: Partial<User>): User {
  const id = randomId('user');
  const user: User = {
    id,
    email: '',
    displayName: '',
    emailVerified: false,
    avatarBase64: '',
    locale: 'en',
    identities: [],
    passkeys: [],
    spaceId: '',
    vault: createVault(),
    ownSettings: {},
    pushDevices: [],
    webReminders: [],
    ...known,
  };
  data.users.push(user);
  returnToOwnSpace(data, user);
  return user;
}

export function spaceOf(data: ServerData, { spaceId }: User): Space {
  const space = data.spaces.find(({ id }) => id === spaceId);
  if (!space) throw new Error(`No space ${spaceId}`);
  return space;
}

/** The user's own space keeps its data while he is in another family. */
export function returnToOwnSpace(data: ServerData, user: User): Space {
  let space = data.spaces.find(({ ownerUserId, members }) => ownerUserId === user.id && members.length === 0);
  if (!space) {
    space = {
      id: randomId('family'),
      ownerUserId: user.id,
      members: [],
      soloUserId: user.id,
      vault: createVault(),
    };
    data.spaces.push(space);
  }
  space.members.push({ userId: user.id, role: 'ORGANIZER' });
  user.spaceId = space.id;
  return space;
}
