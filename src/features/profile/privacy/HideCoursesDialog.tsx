import { useAppTranslation } from '@/core/useAppTranslation';
import { ConfirmDialog } from '@/design';
import type { Course } from '@/domain/records/course';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';

const store = useKalvioStore.getState;

interface HideCoursesDialogProps {
  visible: boolean;
  /** The user's own courses that the family sees in spite of his private mode. */
  courses: readonly Course[];
  onClose: () => void;
}

/** A course's own visibility wins over the mode, so the mode alone would not keep its promise. */
export function HideCoursesDialog({ visible, courses, onClose }: HideCoursesDialogProps) {
  const { t } = useAppTranslation('profile');
  const names = [...new Set(courses.map(({ name }) => name))].join(', ');
  const hide = async () => {
    // Without a wait between them, so that one save holds them all.
    await Promise.all(courses.map(({ id }) => store().setCourseVisibility(id, 'PRIVATE')));
    store().showToast(t('privacy.coursesHiddenToast'));
  };
  return (
    <ConfirmDialog
      visible={visible && courses.length > 0}
      title={t('privacy.hideCoursesTitle')}
      message={t('privacy.hideCoursesMessage', { names })}
      confirmLabel={t('privacy.hideCoursesConfirm')}
      cancelLabel={t('privacy.hideCoursesKeep')}
      onConfirm={() => {
        onClose();
        startSaving(hide);
      }}
      onCancel={onClose}
    />
  );
}
