import { useState } from 'react';
import { addDays, formatShortDateLocalized, todayIso } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { ConfirmDialog } from '@/design';
import { resolveCourseForDate } from '@/domain/schedule/courseForDate';
import { refuseFigure } from '@/shell/saving/refuseFigure';
import { useSaving } from '@/shell/saving/useSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { ArchiveTab } from './ArchiveTab';
import { CourseSafety } from './CourseSafety';
import { type CourseTab, CourseTabs } from './CourseTabs';
import { EditTab } from './EditTab';
import { FormPage } from './FormPage';
import { FromDateTab } from './FromDateTab';
import { PauseTab } from './PauseTab';
import { applyQuickEdit, type QuickEdit, quickEditFault, quickEditOf } from './quickEdit';
import type { CourseView } from './useCourse';
import { withPlanTakenBack } from './withPlanTakenBack';

const DAYS_UNTIL_CHANGE = 5;
const LAST_DATE = '9999-12-31';

type ManageCourseProps = Omit<CourseView, 'mayManage'> & {
  /** Deletes the course and leaves the screen. */
  onDelete: () => Promise<void>;
};

/** One course in the hands of somebody who may change it. What he has typed stays while he looks at other tabs. */
export function ManageCourse({ course, member, viewer, onDelete }: ManageCourseProps) {
  const { t, locale } = useAppTranslation('cabinet');
  const [tab, setTab] = useState<CourseTab>('edit');
  const today = useTodayIso();
  const [typed, setTyped] = useState<Partial<QuickEdit>>({});
  const isUntouched = Object.keys(typed).length === 0;
  // The advanced editor is opened from here: what nobody typed must not undo what was saved there.
  const stored = quickEditOf(course, today, locale);
  // Nor must rows that were moved before, which carry their doses.
  const storedRows = JSON.stringify(stored.rows);
  const [editedRows, setEditedRows] = useState(storedRows);
  if (editedRows !== storedRows) {
    setEditedRows(storedRows);
    setTyped(({ rows: _, ...others }) => others);
  }
  // There is one planned change to a course: on its day a further one joins it.
  const [effectiveDateIso, setEffectiveDateIso] = useState(
    () => course.pendingUpdate?.effectiveDateIso || addDays(todayIso(), DAYS_UNTIL_CHANGE),
  );
  const [autoResumeDateIso, setAutoResumeDateIso] = useState(course.autoResumeDateIso ?? '');
  const [asks, setAsks] = useState<'scope' | 'delete' | null>(null);
  const { save } = useSaving(t('wizard.errors.saveFailed'));
  const takenCount = useKalvioStore(
    ({ snapshot }) =>
      snapshot.intakeSlots.filter((slot) => slot.medicationId === course.id && slot.status === 'TAKEN')
        .length,
  );

  /**
   * A further change that is planned goes on from the course as it will be by then. Who types nothing gives the planned
   * one another day, perhaps an earlier one.
   */
  function editFrom(fromDateIso?: string) {
    const dateIso = [today, fromDateIso ?? today].sort()[1];
    const movesPlan = fromDateIso !== undefined && isUntouched;
    const inForce = resolveCourseForDate(course, movesPlan ? LAST_DATE : dateIso);
    return { dateIso, inForce, edit: { ...quickEditOf(inForce, today, locale), ...typed } };
  }
  function whenSound(goOn: () => void, fromDateIso?: string) {
    const { inForce, edit, dateIso } = editFrom(fromDateIso);
    const fault = quickEditFault(inForce, edit, dateIso, locale);
    if (fault === null) return goOn();
    setTab('edit');
    refuseFigure(fault);
  }

  const applyEditSave = (fromDateIso?: string) =>
    save('edit', async () => {
      const { snapshot, updateCourse, showToast } = useKalvioStore.getState();
      const { inForce, edit, dateIso } = editFrom(fromDateIso);
      const edited = applyQuickEdit(inForce, edit, snapshot.cabinetMedicines, dateIso);
      await updateCourse(edited, fromDateIso ? { effectiveDateIso: fromDateIso } : undefined).finally(() =>
        setAsks(null),
      );
      // Also a change that is still to come: left in the fields, it would hold from today with the next one.
      setTyped({});
      const saved = fromDateIso
        ? t('courseDetail.toasts.appliedFromDate', { date: formatShortDateLocalized(fromDateIso, locale) })
        : t('courseDetail.toasts.appliedToFuture');
      showToast(isUntouched ? saved : withPlanTakenBack(saved, course, locale));
    });

  return (
    <FormPage title={t('courseDetail.title')} subtitle={t('courseDetail.subtitle')} gap={20}>
      <CourseSafety course={course} member={member} viewer={viewer} />
      <CourseTabs chosen={tab} onChoose={setTab} />
      {tab === 'edit' && (
        <EditTab
          course={course}
          member={member}
          viewer={viewer}
          edit={{ ...stored, ...typed }}
          onEdit={(changes) => setTyped({ ...typed, ...changes })}
          takenCount={takenCount}
          onSave={() => whenSound(() => setAsks('scope'))}
          onDelete={() => setAsks('delete')}
        />
      )}
      {tab === 'from-date' && (
        <FromDateTab
          course={course}
          member={member}
          change={editFrom(effectiveDateIso)}
          effectiveDateIso={effectiveDateIso}
          onChangeDate={setEffectiveDateIso}
          onApply={() => whenSound(() => applyEditSave(effectiveDateIso), effectiveDateIso)}
        />
      )}
      {tab === 'pause' && (
        <PauseTab
          course={course}
          autoResumeDateIso={autoResumeDateIso}
          onChangeDate={setAutoResumeDateIso}
          save={save}
        />
      )}
      {tab === 'archive' && (
        <ArchiveTab
          course={course}
          member={member}
          takenCount={takenCount}
          save={save}
          onDelete={() => setAsks('delete')}
        />
      )}
      <ConfirmDialog
        visible={asks === 'scope'}
        title={t('courseDetail.scopeDialog.title')}
        message={t('courseDetail.scopeDialog.message', { count: takenCount })}
        confirmLabel={t('courseDetail.scopeDialog.confirm')}
        cancelLabel={t('common.cancel')}
        onConfirm={() => applyEditSave()}
        onCancel={() => setAsks(null)}
      />
      <ConfirmDialog
        danger
        visible={asks === 'delete'}
        title={t('courseDetail.deleteDialog.title', { name: course.name })}
        message={t('courseDetail.deleteDialog.message')}
        confirmLabel={t('courseDetail.edit.deleteCourseBtn')}
        cancelLabel={t('common.cancel')}
        onConfirm={() => {
          setAsks(null);
          save('delete', onDelete);
        }}
        onCancel={() => setAsks(null)}
      />
    </FormPage>
  );
}
