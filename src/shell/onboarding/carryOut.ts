import { appServices, type ShellServices } from '../shellServices';
import { findMemberNamed, firstCourse, firstMember, isTakenDaily, renamedOwner } from './firstRecords';
import { findOwner, type OnboardingAnswers, timeOrDefault } from './onboardingAnswers';
import type { OnboardingStep } from './onboardingSteps';

/** What the steps passed so far have added. It is not added again when a step is passed a second time. */
export interface Added {
  memberId: string | null;
  /** Whose the course is: somebody may be added only after it. */
  courseMemberId: string | null;
}

export const NOTHING_ADDED: Added = { memberId: null, courseMemberId: null };

interface Outcome {
  added: Added;
  /** False: the change could not be written. It stands in the family all the same, and goes with the next save. */
  isSaved: boolean;
}

/** Writes a step's answers into the family. A refusal is the store's to tell, and holds nobody up. */
export async function carryOut(
  step: OnboardingStep,
  answers: OnboardingAnswers,
  added: Added,
  services: ShellServices = appServices,
): Promise<Outcome> {
  switch (step) {
    case 'profile':
      return { added, isSaved: await succeeds(() => renameOwnerAndSpace(answers, services)) };
    case 'member':
      return addFirstMember(answers.memberName.trim(), added, services);
    case 'time':
      return addFirstCourse(answers, added, services);
    case 'notifications':
      // Whoever refuses is asked again where permissions are set up.
      await succeeds(() => services.notifications.requestPermissions());
      return { added, isSaved: true };
    case 'privacy': {
      const { updateReminderSettings } = services.getState();
      const settings = { privacyLockscreenMasked: answers.isMasked };
      return { added, isSaved: await succeeds(() => updateReminderSettings(settings)) };
    }
    case 'medication':
    case 'invite':
      return { added, isSaved: true };
  }
}

async function renameOwnerAndSpace({ ownerName, spaceName }: OnboardingAnswers, { getState }: ShellServices) {
  const { snapshot, updateMember, renameSpace } = getState();
  const owner = findOwner(snapshot.members);
  const name = ownerName.trim();
  if (owner && name && name !== owner.name.trim()) await updateMember(renamedOwner(owner, name));
  const space = spaceName.trim();
  if (space && space !== snapshot.spaceName.trim()) await renameSpace(space);
}

async function addFirstMember(name: string, added: Added, { getState }: ShellServices): Promise<Outcome> {
  if (!name || added.memberId) return { added, isSaved: true };
  const idOfNamed = () => findMemberNamed(getState().snapshot.members, name)?.id ?? null;
  const isSaved = await succeeds(async () => idOfNamed() ?? (await getState().addMember(firstMember(name))));
  return { added: { ...added, memberId: idOfNamed() }, isSaved };
}

async function addFirstCourse(
  answers: OnboardingAnswers,
  added: Added,
  { getState }: ShellServices,
): Promise<Outcome> {
  const name = answers.medicationName.trim();
  if (!name || added.courseMemberId) return { added, isSaved: true };
  const { snapshot, addCourse } = getState();
  const memberId = added.memberId ?? findOwner(snapshot.members)?.id ?? 'member_self';
  const medication = { name, memberId, time: timeOrDefault(answers.intakeTime) };
  const isSaved =
    isTakenDaily(snapshot.medications, medication) ||
    (await succeeds(() => addCourse(firstCourse(medication))));
  return { added: { ...added, courseMemberId: memberId }, isSaved };
}

async function succeeds(task: () => Promise<unknown>): Promise<boolean> {
  try {
    await task();
    return true;
  } catch {
    return false;
  }
}
