import { useState } from 'react';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useNowTimeHHmm } from '@/core/useClock';
import { IconButton } from '@/design';
import { doseRule, figureFault } from '@/domain/intakes/typedFigures';
import { canViewerMarkSlot } from '@/domain/members/access';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { resolveCourseForDate } from '@/domain/schedule/courseForDate';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { openScreen } from '@/shell/navigation/openScreen';
import { refuseFigure } from '@/shell/saving/refuseFigure';
import { useViewer } from '@/store/useViewer';
import { FormPage } from '../detail/FormPage';
import { AboutCourse } from './AboutCourse';
import { AdjustPanel } from './AdjustPanel';
import { OpenIntakeActions, UndoIntake } from './IntakeActions';
import { IntakeSummary } from './IntakeSummary';
import { type IntakeEntry, intakeEntryOf } from './intakeEntry';
import { OtherTimeSheet } from './OtherTimeSheet';
import { RecentHistory } from './RecentHistory';
import { RemindMember } from './RemindMember';
import { SkipSheet } from './SkipSheet';
import { useIntakeActions } from './useIntakeActions';
import { ViewOnlyCard } from './ViewOnlyCard';

const PAGE_WIDTH = 640;

/** One intake in full. Who may act for its member marks it here; others can remind him. */
export function IntakePage({ slot, course }: { slot: IntakeSlot; course: Course }) {
  const { t, locale } = useAppTranslation('today');
  const { viewer, memberOf } = useViewer();
  const member = memberOf(slot.memberId);
  const mayMark = canViewerMarkSlot(viewer, member);
  const isSettled = slot.status === 'TAKEN' || slot.status === 'MISSED';

  const now = useNowTimeHHmm();
  const [changes, setChanges] = useState<Partial<IntakeEntry>>({});
  const plannedDose = resolveSlotDoseAmount(course, slot);
  // The course can be edited from here: a dose that nobody entered is the one that it has now.
  const entry = { ...intakeEntryOf(slot, now), dose: plannedDose, ...changes };
  const rule = doseRule(course.doseUnit, plannedDose);
  const doseFault = entry.doseText === null ? null : figureFault(entry.doseText, rule, locale);
  // Somebody else may mark it while a dose is typed here.
  const shownDose = isSettled ? plannedDose : doseFault ? null : entry.dose;
  const [adjusting, setAdjusting] = useState(false);
  const [sheet, setSheet] = useState<'skip' | 'otherTime' | null>(null);
  const change = (more: Partial<IntakeEntry>) => setChanges({ ...changes, ...more });
  const { busy, take, undo, snooze, skip, move } = useIntakeActions(slot, entry, () => setSheet(null));

  function takeAsEntered() {
    if (doseFault === null) return take();
    setAdjusting(true);
    refuseFigure(doseFault);
  }

  return (
    <FormPage
      title={t('intakeDetail.title')}
      maxWidth={PAGE_WIDTH}
      rightAction={
        mayMark && (
          <IconButton
            icon="sys-edit"
            accessibilityLabel={t('intakeDetail.editCourseA11y')}
            onPress={() => openScreen({ pathname: '/course/[id]/edit', params: { id: course.id } })}
          />
        )
      }
    >
      <IntakeSummary slot={slot} course={course} member={member} dose={shownDose} />
      {!mayMark && <ViewOnlyCard member={member} />}
      {mayMark && isSettled && <UndoIntake slot={slot} busy={busy} onUndo={undo} />}
      {mayMark && !isSettled && (
        <OpenIntakeActions
          medicationName={course.name}
          member={member}
          viewer={viewer}
          busy={busy}
          adjusting={adjusting}
          onTake={takeAsEntered}
          onSnooze={snooze}
          onSkip={() => setSheet('skip')}
          onAdjust={() => setAdjusting(!adjusting)}
          onOtherTime={() => setSheet('otherTime')}
        />
      )}
      {mayMark && adjusting && slot.status !== 'TAKEN' && (
        <AdjustPanel doseUnit={course.doseUnit} rule={rule} entry={entry} onChange={change} />
      )}
      <RemindMember slot={slot} course={course} member={member} viewer={viewer} />
      <AboutCourse course={resolveCourseForDate(course, slot.dateIso)} note={slot.note} />
      <RecentHistory slot={slot} member={member} />
      <SkipSheet
        visible={sheet === 'skip'}
        entry={entry}
        busy={busy}
        onChange={change}
        onConfirm={skip}
        onClose={() => setSheet(null)}
      />
      <OtherTimeSheet
        visible={sheet === 'otherTime'}
        time={entry.otherTime}
        busy={busy}
        onChange={(otherTime) => change({ otherTime })}
        onConfirm={move}
        onClose={() => setSheet(null)}
      />
    </FormPage>
  );
}
