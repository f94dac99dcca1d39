import { router } from 'expo-router';
import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { followInNativeCalendar } from '@/data/deviceCalendar/syncSnapshot';
import { safeGoBack } from '@/platform/navigation';
import { NotFound } from '@/shell/navigation/NotFound';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CourseReadOnly } from './detail/CourseReadOnly';
import { FormPage } from './detail/FormPage';
import { ManageCourse } from './detail/ManageCourse';
import { type CourseView, useCourse } from './detail/useCourse';
import { useLeaveScreen } from './detail/useLeaveScreen';

/** The page of one course. Who may act for its member manages it here; others read it. */
export function CourseDetailScreen() {
  const { id = '' } = useRouteParams<'id'>();
  const stored = useCourse(id);
  // The course is gone at once, the screen only when that is saved: until then it goes on showing the course.
  const [deleted, setDeleted] = useState<CourseView | null>(null);
  const leave = useLeaveScreen();
  const view = stored ?? deleted;
  if (!view) return <CourseNotFound />;
  if (!view.mayManage) return <CourseReadOnly {...view} />;

  const deleteCourse = async () => {
    setDeleted(view);
    try {
      await useKalvioStore.getState().deleteCourse(view.course.id);
    } catch (error) {
      setDeleted(null);
      throw error;
    }
    // Later, nothing would tell that its intakes in the device's calendar are the family's own.
    const { snapshot } = useKalvioStore.getState();
    const deletedAlone = { ...snapshot, careEvents: [], medications: [view.course] };
    inBackground(() => followInNativeCalendar(deletedAlone));
    leave();
  };
  return <ManageCourse key={view.course.id} {...view} onDelete={deleteCourse} />;
}

function CourseNotFound() {
  const { t } = useAppTranslation('cabinet');
  return (
    <FormPage title={t('courseDetail.title')}>
      <NotFound
        icon="sched-regular"
        title={t('courseDetail.notFound.title')}
        description={t('courseDetail.notFound.description')}
        actionLabel={t('common.back')}
        onBack={() => safeGoBack(router)}
      />
    </FormPage>
  );
}
