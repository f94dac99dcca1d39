import { router } from 'expo-router';
import { useAppTranslation } from '@/core/useAppTranslation';
import { readableCourse } from '@/domain/records/readableCourse';
import { safeGoBack } from '@/platform/navigation';
import { NotFound } from '@/shell/navigation/NotFound';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { useKalvioStore } from '@/store/useKalvioStore';
import { FormPage } from './detail/FormPage';
import { IntakePage } from './intake/IntakePage';

export function IntakeDetailScreen() {
  const { id = '' } = useRouteParams<'id'>();
  const { t } = useAppTranslation('today');
  const slot = useKalvioStore(({ snapshot }) => snapshot.intakeSlots.find((other) => other.id === id));
  const course = useKalvioStore(({ snapshot }) =>
    snapshot.medications.find((other) => other.id === slot?.medicationId),
  );
  if (slot && course) return <IntakePage key={slot.id} slot={slot} course={readableCourse(course)} />;
  return (
    <FormPage title={t('intakeDetail.title')} maxWidth={640}>
      <NotFound
        icon="status-attention"
        title={t('intakeDetail.notFoundTitle')}
        description={t('intakeDetail.notFoundDescription')}
        actionLabel={t('intakeDetail.goBack')}
        onBack={() => safeGoBack(router)}
      />
    </FormPage>
  );
}
