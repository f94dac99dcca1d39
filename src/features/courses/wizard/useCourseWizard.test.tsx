import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aMedicine, aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { useCourseWizard } from './useCourseWizard';
import type { WizardForm } from './wizardForm';

vi.mock('expo-router', () => ({
  router: { dismissTo: () => {} },
  useNavigation: () => ({ isFocused: () => true }),
  useLocalSearchParams: () => ({ draftId: 'draft_1' }),
}));

beforeEach(() => void vi.useFakeTimers({ now: new Date('2025-03-07T23:50:00') }));
afterEach(() => void vi.useRealTimers());

function resume(startDateIso: string) {
  const draft = { draftId: 'draft_1', accountId: 'local', title: 'Amoxicillin' };
  const updatedAtMs = new Date('2025-03-03T21:00:00').getTime();
  useKalvioStore.setState({
    drafts: [{ ...draft, updatedAtMs, payloadJson: JSON.stringify({ startDateIso, durationPreset: '5' }) }],
  });
  const { result } = renderHook(() => useCourseWizard());
  return () => [result.current.form.startDateIso, result.current.values.calculatedEndDateIso];
}

it('a course that was to begin today has all its days, whenever its draft is taken up and over midnight', () => {
  const dates = resume('2025-03-03');
  expect(dates()).toEqual(['2025-03-07', '2025-03-11']);
  act(() => vi.advanceTimersByTime(20 * 60_000));
  expect(dates()).toEqual(['2025-03-08', '2025-03-12']);
});

it('a course begins on the day that was chosen', () => {
  expect(resume('2025-03-01')()).toEqual(['2025-03-01', '2025-03-05']);
  expect(resume('2025-03-10')()).toEqual(['2025-03-10', '2025-03-14']);
});

const oleg = aMember({ id: 'oleg', isCurrentUser: false });

function openDraft(values: Partial<WizardForm>, family: Partial<AppSnapshot> = {}) {
  const draft = { draftId: 'draft_1', accountId: 'local', title: 'Magne', updatedAtMs: Date.now() };
  useKalvioStore.setState({
    drafts: [{ ...draft, payloadJson: JSON.stringify({ name: 'Magne', ...values }) }],
    snapshot: aSnapshot({ members: [aMember(), oleg], ...family }),
  });
  return renderHook(() => useCourseWizard()).result;
}

it.each(['who', 'dose', 'review'] as const)(
  'a course of whoever enters his courses himself goes no further than the first step, from %s',
  async (stepKey) => {
    for (const goOn of ['goNext', 'selectStep', 'handleFinish'] as const) {
      const wizard = openDraft({ stepKey, memberId: oleg.id });
      await act(async () => wizard.current[goOn]('review'));
      expect(wizard.current).toMatchObject({ error: expect.stringMatching(/permission/), current: 0 });
      act(() => wizard.current.selectMember(aMember()));
      expect(wizard.current.error).toBeNull();
      act(() => wizard.current.goNext());
      expect(wizard.current.current).toBe(1);
    }
  },
);

it('a medicine that is reserved for him is unlinked where somebody else can be chosen', () => {
  const reserved = aMedicine({ exclusiveToOwner: true, ownerMemberIds: [oleg.id] });
  const wizard = openDraft(
    { stepKey: 'who', memberId: oleg.id, cabinetMedicineId: reserved.id },
    { cabinetMedicines: [reserved] },
  );
  act(() => wizard.current.goNext());
  act(() => wizard.current.handleUnlinkCabinet());
  expect(wizard.current).toMatchObject({ error: null, form: { stepKey: 'who', cabinetMedicineId: null } });
});

it.each([
  ['in use', {}],
  ['expired', { expiryDateIso: '2020-01-01' }],
])(
  'what speaks against a medicine is said also when its name is typed, with a card that is %s',
  (_, card) => {
    const medicine = aMedicine({ name: 'Blue pills', inn: 'ibuprofen', ...card });
    const warfarin = aCourse({ name: 'Warfarin', cabinetMedicineId: null });
    const wizard = openDraft({ name: 'blue' }, { cabinetMedicines: [medicine], medications: [warfarin] });
    expect(wizard.current.safetyAlerts).toEqual([]);
    act(() => wizard.current.changeName('blue pills 400 mg'));
    expect(wizard.current.safetyAlerts).toMatchObject([{ kind: 'INTERACTION' }]);
  },
);

it('a schedule pressed by mistake leaves no trace when the right one is pressed again', () => {
  const wizard = openDraft({ stepKey: 'schedule', timesText: '08:00, 20:00', durationPreset: '10' });
  const { form } = wizard.current;
  for (const mode of ['EVERY_N_DAYS', 'PRN', 'EVERY_N_DAYS', 'DAILY'] as const) {
    act(() => wizard.current.handleSelectScheduleMode(mode));
  }
  expect(wizard.current.form).toEqual(form);

  act(() => wizard.current.handleSelectScheduleMode('EVERY_N_DAYS'));
  act(() => wizard.current.goNext());
  act(() => wizard.current.goToPrevStep());
  // He has seen one time by now.
  act(() => wizard.current.handleSelectScheduleMode('WEEKDAYS'));
  expect(wizard.current.form.timesText).toBe('08:00');
});

it.each([
  ['SYRUP', { cabinetMedicineId: null, autoAddToCabinet: true, doseUnit: 'ML', remainingUnits: '100' }],
  ['SUPPOSITORY', { cabinetMedicineId: null, autoAddToCabinet: true, remainingUnits: '10' }],
  ['TABLET', { cabinetMedicineId: aMedicine().id, remainingUnits: '20' }],
] as const)(
  'a course chosen from the tablets at home draws on them only as tablets: %s',
  (form, expected) => {
    const tablets = aMedicine({ remainingUnits: 20 });
    useKalvioStore.setState({ drafts: [], snapshot: aSnapshot({ cabinetMedicines: [tablets] }) });
    const { result } = renderHook(() => useCourseWizard());
    act(() => result.current.applyCabinetMedicine(tablets));
    act(() => result.current.editMedicine());
    act(() => result.current.handleSelectForm(form));
    expect(result.current.form).toMatchObject({ name: 'Paracetamol', form, ...expected });
  },
);

it.each([
  ['Dexamethasone left eye', 'Dexamethasone left eye'],
  ['dexamethasone 0,1 %, left eye', 'Dexamethasone, left eye'],
  ['Dexamethasone 0.4%', 'Dexamethasone'],
  ['Dexa', 'Dexamethasone'],
])('"%s", linked with the bottle at home, is the course "%s"', (typed, name) => {
  const bottle = aMedicine({ name: 'Dexamethasone', strengthText: '0.1%' });
  const wizard = openDraft({ name: typed }, { cabinetMedicines: [bottle] });
  act(() => wizard.current.applyCabinetMedicine(bottle));
  expect(wizard.current.form).toMatchObject({ name, cabinetMedicineId: bottle.id });
  act(() => wizard.current.changeName('Dexamethasone right eye'));
  expect(wizard.current.form.cabinetMedicineId).toBe(bottle.id);
});

describe('what a medicine has filled in', () => {
  const pills = { packAccountingMode: 'WHOLE_PACKS', packCyclePreset: 'CYCLE_21_7' } as const;
  const contraceptive = aMedicine({ name: 'Yarina', remainingUnits: 12, ...pills });

  /** Linked by mistake, and unlinked. */
  function unlinked() {
    useKalvioStore.setState({ drafts: [], snapshot: aSnapshot({ cabinetMedicines: [contraceptive] }) });
    const { result, unmount } = renderHook(() => useCourseWizard());
    act(() => result.current.applyCabinetMedicine(contraceptive));
    act(() => result.current.set('timesText')('21:00'));
    act(() => result.current.handleUnlinkCabinet());
    return { result, unmount };
  }

  it('goes with it when another name is typed, but for what the user has changed', () => {
    const { result } = unlinked();
    const { form } = result.current;
    expect(form).toMatchObject({ scheduleMode: 'COURSE', remainingUnits: '12' });
    for (const name of ['Yar', '', 'Y', 'Yarima']) act(() => result.current.changeName(name));
    expect(result.current.form).toEqual({ ...form, name: 'Yarima' });

    act(() => result.current.changeName('Enalapril'));
    act(() => result.current.selectStep('review'));
    expect(result.current.form).toMatchObject({
      stepKey: 'form',
      scheduleMode: 'DAILY',
      isDurationChosen: false,
      remainingUnits: '30',
      timesText: '21:00',
    });
    act(() => result.current.selectStep('review'));
    expect(result.current.form.stepKey).toBe('review');
  });

  it.each([
    ['packs', contraceptive],
    [
      "the child's syrup",
      { form: 'SYRUP', defaultDoseUnit: 'ML', exclusiveToOwner: true, ownerMemberIds: ['misha'] },
    ],
    [
      'a hidden medicine',
      { visibility: 'PRIVATE', privateOwnerMemberId: 'member_anna', defaultDoseAmount: 2 },
    ],
  ] satisfies [string, Partial<CabinetMedicine>][])(
    'leaves no trace of %s in the course of another medicine',
    (_name, values) => {
      const misha = aMember({ id: 'misha', role: 'CHILD_NO_DEVICE', isCurrentUser: false });
      const medicine = aMedicine(values);
      const snapshot = aSnapshot({ members: [aMember(), misha], cabinetMedicines: [medicine] });
      useKalvioStore.setState({ drafts: [], snapshot });
      const enter = (isLinked: boolean) => {
        const { result } = renderHook(() => useCourseWizard());
        if (isLinked) act(() => result.current.applyCabinetMedicine(medicine));
        act(() => result.current.handleUnlinkCabinet());
        act(() => result.current.changeName('Enalapril'));
        return result.current.form;
      };
      expect(enter(true)).toEqual(enter(false));
    },
  );

  it('goes with it, and so does the link, when another name is typed into the linked medicine', () => {
    useKalvioStore.setState({ drafts: [], snapshot: aSnapshot({ cabinetMedicines: [contraceptive] }) });
    const { result } = renderHook(() => useCourseWizard());
    act(() => result.current.applyCabinetMedicine(contraceptive));
    act(() => result.current.editMedicine());
    act(() => result.current.changeName('Yarina for Anna'));
    expect(result.current.form).toMatchObject({
      cabinetMedicineId: contraceptive.id,
      scheduleMode: 'COURSE',
    });
    act(() => result.current.changeName('Enalapril'));
    act(() => result.current.goNext());
    expect(result.current.form).toMatchObject({
      stepKey: 'form',
      cabinetMedicineId: null,
      autoAddToCabinet: true,
      scheduleMode: 'DAILY',
    });
  });

  it('goes with it also in a draft that is taken up later', () => {
    const { result, unmount } = unlinked();
    const draft = { draftId: 'draft_1', accountId: 'local', title: 'Yarina', updatedAtMs: Date.now() };
    const payloadJson = JSON.stringify(result.current.form);
    unmount();
    useKalvioStore.setState({ drafts: [{ ...draft, payloadJson }] });
    const resumed = renderHook(() => useCourseWizard()).result;
    expect(resumed.current.form.scheduleMode).toBe('COURSE');
    act(() => resumed.current.changeName('Enalapril'));
    expect(resumed.current.form.scheduleMode).toBe('DAILY');
  });
});

it.each([
  [aMember().id, 'FOCUS'],
  [oleg.id, oleg.id],
])('a new course is seen on Today, where only the day of %s was shown', async (filter, shown) => {
  const child = { ...oleg, role: 'CHILD_NO_DEVICE', hasOwnDevice: false } as const;
  const wizard = openDraft(
    { stepKey: 'review', memberId: oleg.id, autoAddToCabinet: false },
    { members: [aMember(), child] },
  );
  const addCourse = vi.fn(async () => 'course');
  useKalvioStore.setState({ addCourse, deleteCourseDraft: async () => {}, todayQuickFilter: filter });
  await act(async () => wizard.current.handleFinish());
  expect(addCourse).toHaveBeenCalledOnce();
  expect(useKalvioStore.getState().todayQuickFilter).toBe(shown);
});
