import { isDependentMember } from '@/domain/members/access';
import { changeEach } from '@/domain/records/change';
import { resolveFamilySettings } from '@/domain/records/settings';
import { folded } from '@/domain/records/storedTexts';
import { isWithinQuietHoursNow } from '../reminders/quietHours';
import type { StoreContext } from '../storeContext';
import { accessTokenOf, mutationOf, resolveStoreViewer, storeText } from '../storeHelpers';
import type { SharingActions, StoreState } from '../storeState';
import { createAchievementActions } from './achievementActions';

const MINUTE_MS = 60_000;

/** What the family sees of a member, and the nudges it sends him. */
export function createSharingActions(store: StoreContext): SharingActions {
  const { get, server, memory, persistAndQueue } = store;

  /** Everybody decides on his own privacy, and on nobody else's. */
  function isViewer(memberId: string): boolean {
    const viewer = resolveStoreViewer(get());
    return !viewer || viewer.id === memberId;
  }

  return {
    ...createAchievementActions(store),

    async setMemberIntakeVisibility(memberId, intakeVisibility) {
      const { snapshot, showToast } = get();
      const member = snapshot.members.find(({ id }) => id === memberId);
      if (!member) return;
      if (isDependentMember(member)) {
        showToast(storeText('main.dependentAlwaysVisible'));
        return;
      }
      if (!isViewer(memberId)) {
        showToast(storeText('main.noPermEditMember'));
        return;
      }

      const members = changeEach(snapshot.members, (other) =>
        other === member ? { ...member, intakeVisibility } : other,
      );

      const mutation = mutationOf('family_member', memberId, 'UPDATE', { intakeVisibility });
      const isCurrent = await persistAndQueue({ ...snapshot, members }, mutation);
      if (!isCurrent) return;
      const label = storeText(
        intakeVisibility === 'PRIVATE'
          ? 'main.privacyOnlyMe'
          : intakeVisibility === 'FAMILY_VIEW'
            ? 'main.privacyFamilyView'
            : 'main.privacyFamilySupervised',
      );
      showToast(storeText('main.privacyUpdated', { label }));
    },

    async setCourseVisibility(courseId, visibility) {
      const { snapshot, showToast } = get();
      const course = snapshot.medications.find(({ id }) => id === courseId);
      if (!course) return;
      const member = snapshot.members.find(({ id }) => id === course.memberId);
      if (member && isDependentMember(member)) {
        showToast(storeText('main.dependentCoursesCaregivers'));
        return;
      }
      // Another member's private course travels in neither half: it would be deleted for everyone.
      if (!isViewer(course.memberId)) {
        showToast(storeText('cabinet.noPermEditCourse'));
        return;
      }

      const medications = changeEach(snapshot.medications, (other) =>
        other === course ? { ...course, visibility } : other,
      );

      const mutation = mutationOf('medication', courseId, 'UPDATE', { visibility });
      const isCurrent = await persistAndQueue({ ...snapshot, medications }, mutation);
      if (!isCurrent) return;
      showToast(
        storeText(
          visibility === 'PRIVATE'
            ? 'main.courseHiddenFromFamily'
            : visibility === 'SHARED'
              ? 'main.courseVisibleToFamily'
              : 'main.courseInheritsPrivacy',
        ),
      );
    },

    async sendFamilyIntakeReminder({ targetMemberName, medicationName, slotId }) {
      const { showToast } = get();
      const nudgeKey = `${folded(targetMemberName)}::${folded(medicationName)}`;
      const refusal = nudgeRefusal(get(), memory.nudgeTimes.get(nudgeKey));
      const accessToken = accessTokenOf(get());
      if (refusal || !accessToken) {
        showToast(refusal ?? storeText('main.familyNudgeAuthRequired'));
        return false;
      }

      const epoch = store.currentSessionEpoch();
      const message = storeText('main.familyNudgeMessage', { member: targetMemberName, med: medicationName });
      const answer = await server.sendFamilyReminder(accessToken, {
        targetMemberName,
        medicationName,
        slotId,
        message,
      });

      if (epoch !== store.currentSessionEpoch()) return false;
      if (!answer.ok) {
        showToast(storeText('main.familyNudgeFailed'));
        return false;
      }
      memory.nudgeTimes.set(nudgeKey, Date.now());
      showToast(storeText('main.familyNudgeSent', { member: targetMemberName }));
      return true;
    },
  };
}

/** Says why the family's settings don't allow the nudge now, or null. */
function nudgeRefusal({ snapshot }: StoreState, lastSentMs: number | undefined): string | null {
  const { allowFamilyNudges, nudgeRespectQuietHours, nudgeCooldownMinutes } = resolveFamilySettings(
    snapshot.familySettings,
  );
  if (!allowFamilyNudges) return storeText('main.familyNudgesDisabled');
  if (nudgeRespectQuietHours && isWithinQuietHoursNow(snapshot.reminderSettings)) {
    return storeText('main.familyNudgesQuietHours');
  }
  if (lastSentMs === undefined || nudgeCooldownMinutes <= 0) return null;
  const minutesLeft = nudgeCooldownMinutes - (Date.now() - lastSentMs) / MINUTE_MS;
  return minutesLeft > 0 ? storeText('main.familyNudgeCooldown', { mins: Math.ceil(minutesLeft) }) : null;
}
