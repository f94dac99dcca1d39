import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Button } from '@/design';
import type { Course } from '@/domain/records/course';
import { pendingAfterEdit } from '@/domain/schedule/pendingAfterEdit';
import { refuseFigure } from '@/shell/saving/refuseFigure';
import { useSaving } from '@/shell/saving/useSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { FormPage } from '../detail/FormPage';
import { useLeaveScreen } from '../detail/useLeaveScreen';
import { withPlanTakenBack } from '../detail/withPlanTakenBack';
import { AsNeededCard } from './AsNeededCard';
import {
  type AdvancedEdit,
  advancedEditFault,
  advancedEditOf,
  applyAdvancedEdit,
  hasSeveralDoses,
} from './advancedEdit';
import { previewDays } from './coursePreview';
import { DoseRowsCard } from './DoseRowsCard';
import { PreviewCard } from './PreviewCard';
import { StagesCard } from './StagesCard';
import { stagesBeginOn } from './stageDays';

/** Changes what the course's own page leaves alone. */
export function AdvancedEditor({ course }: { course: Course }) {
  const { t, locale } = useAppTranslation('cabinet');
  const today = useTodayIso();
  const medicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const [edit, setEdit] = useState(() => {
    const { intakeSlots } = useKalvioStore.getState().snapshot;
    const fromDateIso = stagesBeginOn(course, intakeSlots, today);
    return advancedEditOf(course, t('wizard.defaults.prnCondition'), locale, fromDateIso);
  });
  const { busy, save } = useSaving(t('wizard.errors.saveFailed'));
  const leave = useLeaveScreen();
  const change = (changes: Partial<AdvancedEdit>) => setEdit({ ...edit, ...changes });
  const edited = applyAdvancedEdit(course, edit, medicines);
  const saved = { ...edited, pendingUpdate: pendingAfterEdit(course, edited) };
  const fault = advancedEditFault(course, edit, locale);

  const saveCourse = async () => {
    const { updateCourse, showToast } = useKalvioStore.getState();
    await updateCourse(edited);
    showToast(withPlanTakenBack(t('courseAdvanced.toastSaved'), course, locale));
    leave();
  };

  return (
    <FormPage title={t('courseAdvanced.title')} subtitle={t('courseAdvanced.subtitle')} gap={20}>
      {course.schedule.kind === 'PRN' ? (
        <AsNeededCard course={course} edit={edit} onChange={change} />
      ) : (
        <DoseRowsCard course={course} edit={edit} onChange={change} />
      )}
      {hasSeveralDoses(course) && (
        <StagesCard course={course} edit={edit} onChange={(stages) => change({ stages })} />
      )}
      <PreviewCard days={previewDays(saved, today)} doseUnit={course.doseUnit} />
      <Button
        fullWidth
        icon="sys-confirm"
        label={t('courseAdvanced.saveButton')}
        loading={busy}
        onPress={() => (fault ? refuseFigure(fault) : save('course', saveCourse))}
      />
    </FormPage>
  );
}
