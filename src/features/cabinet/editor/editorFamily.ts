import { canViewerEditCabinetMedicine } from '@/domain/members/access';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { FamilyMember } from '@/domain/records/member';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { resolveStoreViewer } from '@/store/storeHelpers';
import type { StoreData } from '@/store/storeState';
import type { EditorForm } from './editorForm';

/** What of the family decides about a medicine besides itself. */
export interface EditorFamily {
  viewer: FamilyMember | undefined;
  members: readonly FamilyMember[];
  familySettings: AppSnapshot['familySettings'];
}

export function familyOf(state: Pick<StoreData, 'snapshot' | 'me' | 'session'>): EditorFamily {
  const { members, familySettings } = state.snapshot;
  return { viewer: resolveStoreViewer(state), members, familySettings };
}

export function activeMembersOf({ members }: EditorFamily): FamilyMember[] {
  return members.filter((member) => !member.isArchived);
}

/** For whom a medicine is kept that only one person may take, as long as nobody was chosen. */
export function defaultOwnerId(family: EditorFamily): string | null {
  return family.viewer?.id ?? activeMembersOf(family)[0]?.id ?? null;
}

export function canEditSharedCabinet({ viewer, familySettings }: EditorFamily): boolean {
  return canViewerEditCabinetMedicine(viewer, null, familySettings);
}

/** Everybody may add a medicine: without a right to the shared cabinet, it becomes a private one. */
export function mayEditMedicine(
  medicine: CabinetMedicine | undefined,
  { viewer, familySettings }: EditorFamily,
): boolean {
  return !medicine || canViewerEditCabinetMedicine(viewer, medicine, familySettings);
}

/** Only what is the viewer's own, or nobody's, can be hidden from the others. */
export function isPrivateOffered({ chosenOwnerId }: EditorForm, { viewer }: EditorFamily): boolean {
  return viewer !== undefined && (chosenOwnerId === null || chosenOwnerId === viewer.id);
}
