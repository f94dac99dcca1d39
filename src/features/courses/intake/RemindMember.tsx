import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import { Button } from '@/design';
import { canViewerRemindTarget } from '@/domain/members/access';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { formatDoseLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { useSaving } from '@/shell/saving/useSaving';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

interface RemindMemberProps {
  slot: IntakeSlot;
  course: Course;
  member: FamilyMember | undefined;
  viewer: FamilyMember | undefined;
}

/** Sends a reminder to the member's own device; nothing for those who may not. */
export function RemindMember({ slot, course, member, viewer }: RemindMemberProps) {
  const { t, locale } = useAppTranslation('today');
  const courses = useKalvioStore((state) => state.snapshot.medications);
  const accessToken = useKalvioStore(accessTokenOf);
  const { busy, save } = useSaving(t('errorState.defaultTitle', { ns: 'ui' }));
  if (!accessToken || !member || !viewer || !canViewerRemindTarget(viewer, member, courses)) return null;

  const { name } = member;
  const send = async () => {
    const dose = formatDoseLabel(resolveSlotDoseAmount(course, slot), course.doseUnit, locale);
    const answer = await kalvioApi.sendFamilyReminder(accessToken, {
      targetMemberName: name,
      medicationName: course.name,
      slotId: slot.id,
      message: t('intakeDetail.reminderMessage', { medication: course.name, dose }),
    });
    const { showToast } = useKalvioStore.getState();
    showToast(answer.ok ? t('intakeDetail.reminderSent', { name }) : answer.message);
  };
  return (
    <Button
      fullWidth
      variant="secondary"
      icon="nav-notifications"
      label={t('intakeDetail.remindMember', { name })}
      loading={busy}
      onPress={() => save('remind', send)}
    />
  );
}
