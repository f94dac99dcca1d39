import { router } from 'expo-router';
import { useAppTranslation } from '@/core/useAppTranslation';
import { EmptyState } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { NotFound } from '@/shell/navigation/NotFound';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { FormPage } from './detail/FormPage';
import { useCourse } from './detail/useCourse';
import { AdvancedEditor } from './editor/AdvancedEditor';

export function CourseAdvancedEditScreen() {
  const { id = '' } = useRouteParams<'id'>();
  const { t } = useAppTranslation('cabinet');
  const view = useCourse(id);
  if (view?.mayManage) return <AdvancedEditor key={view.course.id} course={view.course} />;
  return (
    <FormPage title={t('courseAdvanced.title')}>
      {view ? (
        <EmptyState
          icon="sys-security"
          title={t('edit.readOnly.bannerTitle')}
          description={t('courseAdvanced.noPermissionDesc')}
          actionLabel={t('common.back')}
          onAction={() => safeGoBack(router)}
        />
      ) : (
        <NotFound
          icon="sched-regular"
          title={t('courseDetail.notFound.title')}
          description={t('courseAdvanced.notFoundDesc')}
          onBack={() => safeGoBack(router)}
        />
      )}
    </FormPage>
  );
}
