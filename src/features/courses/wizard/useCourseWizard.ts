import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { todayIso } from '@/core/dates';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { nameWithStrength } from '@/domain/cabinet/courseNames';
import { PACK_CYCLE_PRESETS } from '@/domain/cabinet/packPresets';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { DosageUnit, MedicationForm, RecordVisibility } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { openScreen } from '@/shell/navigation/openScreen';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { newRecordId } from '@/store/recordIds';
import { storeText } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { correctForm } from './correctForm';
import { deriveWizardValues } from './deriveValues';
import { readDraftForm } from './draftPayload';
import { asNamed } from './filledIn';
import {
  withDose,
  withDoseUnit,
  withDuration,
  withMedicationForm,
  withMember,
  withScheduleMode,
  withTitration,
  withVisibility,
  withWeekdayToggled,
} from './formChanges';
import { fitsMedicine, withMedicine, withoutMedicine } from './medicineChoice';
import { createCourseSaver } from './saveCourse';
import type { ScheduleMode } from './scheduleModes';
import { seedWizardForm, withLateMedicine, withScan } from './seedForm';
import { checkStep, type FormFault, findFault, findFaultOnTheWay } from './stepChecks';
import { useSafetyAlerts } from './useSafetyAlerts';
import { useWizardFamily } from './useWizardFamily';
import { findMedicine, mayEnterFor } from './wizardFamily';
import type { DurationPreset, StepKey, WizardForm, WizardStage } from './wizardForm';
import { readWizardParams, type WizardRouteParams } from './wizardParams';
import { listWizardSteps, skipStep, stepBeside } from './wizardSteps';

const store = useKalvioStore.getState;

/** The course that is being entered, and everything that can be done with it. */
export function useCourseWizard() {
  const params = useRouteParams<keyof WizardRouteParams>();
  const navigation = useNavigation();
  const { t, locale } = useAppTranslation('cabinet');
  const family = useWizardFamily();
  const [start] = useState(() => readWizardParams(params));
  const [openedDraft] = useState(() => store().drafts.find(({ draftId }) => draftId === start.draftId));
  const [draftId] = useState(() => openedDraft?.draftId ?? newRecordId('draft'));
  const [ownCourseId, setOwnCourseId] = useState<string | null>(null);
  const [saveCourse] = useState(() => createCourseSaver(store, setOwnCourseId));
  const [entered, setEntered] = useState(() =>
    seedWizardForm(start, family, readDraftForm(openedDraft?.payloadJson)),
  );
  const form = asNamed(entered);
  /** What a former medicine had filled in is gone for good with the first change after its name. */
  const setForm = (change: (form: WizardForm) => WizardForm) =>
    setEntered((entered) => change(asNamed(entered)));
  const today = useTodayIso();
  const [enteredOn, setEnteredOn] = useState(() =>
    openedDraft ? todayIso(new Date(openedDraft.updatedAtMs)) : today,
  );
  const [awaitsMedicine, setAwaitsMedicine] = useState(
    () => start.cabinetId !== '' && start.draftId === '' && !findMedicine(family, start.cabinetId),
  );
  const scan = readWizardParams(params);
  const scanKey = scan.fromScan ? JSON.stringify(scan) : '';
  const [appliedScan, setAppliedScan] = useState(scanKey);
  const [showAllForms, setShowAllForms] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [errorCount, setErrorCount] = useState(0);
  const { running, run } = useSingleFlight<'finish' | 'draft'>();

  /** The form as its present step was opened. */
  const [opened, setOpened] = useState(form);
  if (opened.stepKey !== form.stepKey) setOpened(form);

  const values = deriveWizardValues(form, family, locale);
  const safetyAlerts = useSafetyAlerts(form, family, ownCourseId);
  const steps = listWizardSteps(form, values.isStreamlinedFromCabinet);
  const current = Math.max(
    0,
    steps.findIndex(({ key }) => key === form.stepKey),
  );

  const lateMedicine = awaitsMedicine ? findMedicine(family, start.cabinetId) : undefined;
  const corrected = lateMedicine
    ? withLateMedicine(form, lateMedicine, start, family)
    : correctForm(form, steps, start, family);
  if (lateMedicine) setAwaitsMedicine(false);
  if (corrected !== form) setEntered(corrected);
  if (scanKey !== appliedScan) {
    setAppliedScan(scanKey);
    if (scan.fromScan) answer((form) => withScan(form, scan));
  }
  if (enteredOn !== today) {
    // What was to begin today still does, in a draft of last week or a wizard left open overnight: the days gone by
    // would be missing at the end of the course.
    setEnteredOn(today);
    setForm((form) => (form.startDateIso === enteredOn ? { ...form, startDateIso: today } : form));
  }

  /** Most values simply become what their control reports, which may be what the error asked for. */
  function set<Key extends keyof WizardForm>(key: Key) {
    return (value: WizardForm[Key]) => answer((form) => ({ ...form, [key]: value }));
  }

  function fail(error: string) {
    setError(error);
    setErrorCount((count) => count + 1);
  }

  /** An answer to what the error was about. */
  function answer(change: (form: WizardForm) => WizardForm) {
    setError(null);
    setForm(change);
  }

  const goTo = (stepKey: StepKey) => answer((form) => ({ ...form, stepKey }));

  /** Saving would refuse such a course, which is said where somebody else can be chosen, before the rest is entered. */
  function findRefusal(): FormFault | null {
    if (mayEnterFor(form.memberId, family)) return null;
    return { error: storeText('cabinet.noPermAddCourse'), form: { ...form, stepKey: 'who' } };
  }

  function showFault(fault: FormFault) {
    fail(fault.error);
    setEntered(fault.form);
  }

  function showFailure(text: TextKey<'cabinet'>) {
    return (failure: unknown) =>
      fail([t(text), failure instanceof Error && failure.message].filter(Boolean).join('\n'));
  }

  async function finish() {
    setError(null);
    const fault = findRefusal() ?? findFault(form, locale);
    if (fault) return showFault(fault);
    const saved = await saveCourse(form, family, draftId);
    if (!saved) return;
    const name = form.name.trim();
    store().showToast(
      t(saved.addedMedicine ? 'wizard.toasts.createdWithCabinet' : 'wizard.toasts.created', { name }),
    );
    // The wizard can be closed while it saves: then another screen is on top.
    if (!navigation.isFocused()) return;
    // Where only another member's day is shown, the new course would be missed, and entered again.
    if (store().todayQuickFilter !== form.memberId) store().setTodayQuickFilter('FOCUS');
    router.dismissTo('/(tabs)/today');
  }

  async function saveDraft() {
    const stepTitle = t(`wizard.steps.${steps[current].name}Title`);
    const title = form.name.trim() || t('wizard.draftDefaultTitle', { stepTitle });
    await store().saveCourseDraft(title, { step: current + 1, ...form }, draftId);
    store().showToast(t('wizard.toasts.draftSaved', { current: current + 1, total: steps.length }));
    if (navigation.isFocused()) router.dismissTo('/course/drafts');
  }

  return {
    form,
    values,
    safetyAlerts,
    activeMembers: family.activeMembers,
    steps,
    current,
    fromScan: scan.fromScan && form.filledIn !== null,
    showAllForms,
    error,
    errorCount,
    isBusy: running !== null,
    set,
    selectStep(stepKey: StepKey) {
      const fault = findRefusal() ?? findFaultOnTheWay(form, stepKey, locale);
      const isAhead = steps.findIndex(({ key }) => key === stepKey) > current;
      if (fault) showFault(fault);
      // With another name the former medicine's form and dose have gone: what stands there now is looked at first.
      else goTo(form !== entered && isAhead ? stepBeside(steps, form.stepKey, 1) : stepKey);
    },
    goNext() {
      const refusal = findRefusal();
      const fault = checkStep(form.stepKey, form, locale);
      if (refusal) showFault(refusal);
      else if (fault) fail(fault);
      else goTo(stepBeside(steps, form.stepKey, 1));
    },
    goToPrevStep: () => goTo(stepBeside(steps, form.stepKey, -1)),
    handleSkipCurrentOptionalStep() {
      // The stock is saved also when its step is skipped.
      const fault = form.stepKey === 'stock' && checkStep('stock', form, locale);
      if (fault) return fail(fault);
      answer((form) => skipStep(form, steps));
      if (form.stepKey === 'cycle') store().showToast(t('wizard.toasts.cyclesDisabled'));
      if (form.stepKey === 'titration') store().showToast(t('wizard.toasts.titrationSkipped'));
    },
    handleFinish: () => run('finish', () => finish().catch(showFailure('wizard.errors.saveFailed'))),
    handleSaveDraft: () =>
      run('draft', () => saveDraft().catch(showFailure('wizard.errors.draftSaveFailed'))),
    openScanner() {
      // The next scan counts also when it reads the same as the last.
      router.setParams({ fromScan: '' });
      const { memberId, courseVisibility: visibility } = form;
      openScreen({ pathname: '/scanner', params: { returnToCourse: '1', memberId, visibility } });
    },

    selectMember(member: FamilyMember) {
      const changed = withMember(form, member, family);
      answer(() => changed);
      if (changed.cabinetMedicineId !== form.cabinetMedicineId) {
        store().showToast(t('wizard.toasts.cabinetUnlinked'));
      }
    },
    selectVisibility: (visibility: RecordVisibility) =>
      answer((form) => withVisibility(form, visibility, family)),
    changeName(name: string) {
      setError(null);
      setEntered((entered) => ({ ...entered, name }));
    },
    /** The medicine's own steps drop out, so the wizard goes on behind them. */
    applyCabinetMedicine(medicine: CabinetMedicine) {
      answer((form) => ({ ...withMedicine(form, medicine, family), stepKey: 'schedule' }));
      store().showToast(
        t('wizard.toasts.prefilledFromCabinet', {
          name: nameWithStrength(medicine),
          preset: presetOf(medicine),
        }),
      );
    },
    selectNewMedicine: () => setForm(withoutMedicine),
    editMedicine: () => setForm((form) => ({ ...form, editLinkedMedDetails: true, stepKey: 'med' })),
    handleUnlinkCabinet() {
      // One that is reserved for whoever enters his courses himself is unlinked to choose somebody else.
      const stepKey = findRefusal() ? 'who' : 'med';
      answer((form) => ({ ...withoutMedicine(form), stepKey }));
      store().showToast(t('wizard.toasts.cabinetUnlinked'));
    },
    toggleShowAllForms: () => setShowAllForms((shown) => !shown),
    handleSelectForm(medicationForm: MedicationForm) {
      const linked = findMedicine(family, form.cabinetMedicineId);
      const isOtherMedicine = linked && !fitsMedicine(medicationForm, linked);
      setForm((form) => withMedicationForm(isOtherMedicine ? withoutMedicine(form) : form, medicationForm));
      if (isOtherMedicine) store().showToast(t('wizard.toasts.cabinetUnlinked'));
    },
    handleSelectUnit: (unit: DosageUnit) => answer((form) => withDoseUnit(form, unit)),
    changeDose: (amount: number, typed: string | null) => answer((form) => withDose(form, amount, typed)),
    toggleTitration: (isOn: boolean) => setForm((form) => withTitration(form, isOn)),
    handleSelectScheduleMode(mode: ScheduleMode) {
      // A slip leaves no trace: each press changes what stood there before the first.
      const { scheduleMode, timesText, isDurationChosen } = opened;
      answer((form) => withScheduleMode({ ...form, scheduleMode, timesText, isDurationChosen }, mode));
    },
    toggleWeekday: (day: number) => answer((form) => withWeekdayToggled(form, day)),
    selectDuration: (preset: DurationPreset) => answer((form) => withDuration(form, preset)),
    changeStages: (update: (stages: WizardStage[]) => WizardStage[]) =>
      answer((form) => ({ ...form, titrationSteps: update(form.titrationSteps) })),
  };
}

export type CourseWizard = ReturnType<typeof useCourseWizard>;

function presetOf({ packCyclePreset }: CabinetMedicine): string {
  // A newer version may have sent one that is not in the table.
  const preset = packCyclePreset !== 'NONE' && packCyclePreset && PACK_CYCLE_PRESETS[packCyclePreset];
  return preset ? ` (${preset.shortLabelRu})` : '';
}
