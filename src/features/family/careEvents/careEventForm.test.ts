import { describe, expect, it } from 'vitest';
import type { CareEvent } from '@/domain/records/care';
import type { CareEventType } from '@/domain/records/enumerations';
import { aMember } from '../../../../tests/fixtures/smallFamily';
import {
  type CareEventForm,
  type CareEventStart,
  careEventFromForm,
  careEventPeople,
  openCareEventForm,
  repeatDaysOf,
  repeatFault,
  withCustomRepeat,
  withMember,
  withPresentPeople,
  withPresetRepeat,
  withType,
} from './careEventForm';

const TODAY = '2026-03-10';
const rex = aMember({ id: 'rex', name: 'Rex', role: 'PET_NO_DEVICE' });
const anna = aMember({ id: 'anna', name: 'Anna Kowalska' });
const formerPet = aMember({ id: 'former', role: 'PET_NO_DEVICE', isArchived: true });
const people = careEventPeople([formerPet, rex, anna]);

const anEvent = (overrides: Partial<CareEvent> = {}): CareEvent => ({
  id: 'care_1',
  type: 'DEWORMING',
  title: 'Tablet',
  memberId: 'rex',
  responsibleId: 'anna',
  dateIso: '2026-04-01',
  timeIso: '18:00',
  repeatDays: 90,
  status: 'DONE',
  notes: 'fasting',
  updatedAtEpochMs: 1,
  ...overrides,
});

const open = (start: CareEventStart = {}, present = people) => openCareEventForm(start, present, TODAY, true);

describe('the form opens', () => {
  it('with a weekly procedure for the first member, seen to by the first person', () => {
    expect(careEventFromForm(open(), TODAY)).toEqual({
      type: 'PROCEDURE',
      title: 'Procedure',
      memberId: 'rex',
      responsibleId: 'anna',
      dateIso: TODAY,
      timeIso: '10:00',
      repeatDays: 7,
      notes: undefined,
    });
    expect(open().addsToCalendar).toBe(true);
    expect(open({ memberId: 'anna' }).memberId).toBe('anna');
  });

  it('with everything that it shows of an event, and gives that back unchanged', () => {
    const edited = anEvent();
    const form = open({ edited });
    expect({ ...edited, ...careEventFromForm(form, TODAY) }).toEqual(edited);
    expect(form.addsToCalendar).toBe(false);
  });

  it.each([
    [21, { isCustomRepeat: true, customDays: '21' }],
    [30, { isCustomRepeat: false, presetDays: 30 }],
    [null, { isCustomRepeat: false, presetDays: null, customDays: '7' }],
  ])('on the chip of a repeat of %s days', (repeatDays, expected) => {
    expect(open({ edited: anEvent({ repeatDays }) })).toMatchObject(expected);
  });

  it.each([
    ['nobody', [], { memberId: 'member_self', responsibleId: 'member_self' }],
    ['pets alone', [rex], { memberId: 'rex', responsibleId: 'rex' }],
  ])('in a family of %s', (_, members, expected) => {
    expect(open({}, careEventPeople(members))).toMatchObject(expected);
  });
});

it.each<[CareEventType, number | null]>([
  ['PROCEDURE', 7],
  ['FLEA_TICK', 30],
  ['DEWORMING', 90],
  ['VACCINATION', 365],
  ['VET_VISIT', null],
  ['DOCTOR_VISIT', null],
  ['LAB_TEST', null],
])('%s comes back every %s days until that is chosen by hand', (type, days) => {
  expect(repeatDaysOf(withType(open(), type))).toBe(days);
  expect(repeatDaysOf(withType(withPresetRepeat(open(), 14), type))).toBe(14);
  expect(repeatDaysOf(withType(open({ edited: anEvent({ repeatDays: 2 }) }), type))).toBe(2);
});

it.each([
  ['10', 10],
  ['', null],
  ['soon', null],
  ['0', null],
  ['2,9', null],
  ['4000', null],
])('an interval typed as "%s" is %s days', (customDays, days) => {
  const form = { ...withCustomRepeat(open()), customDays };
  expect(repeatDaysOf(form)).toBe(days);
  expect(repeatFault(form) === null).toBe(days !== null);
});

it.each<[CareEventType, typeof rex, CareEventType]>([
  ['DOCTOR_VISIT', rex, 'VET_VISIT'],
  ['VET_VISIT', anna, 'DOCTOR_VISIT'],
  ['FLEA_TICK', anna, 'PROCEDURE'],
  ['DEWORMING', anna, 'PROCEDURE'],
  ['VACCINATION', rex, 'VACCINATION'],
])('%s for $name becomes %s, as often as before', (type, member, expected) => {
  const form: CareEventForm = { ...open(), type, presetDays: 30 };
  expect(withMember(form, member)).toEqual({ ...form, memberId: member.id, type: expected });
});

it('gives up who has left the family, but not the member that an event was planned for', () => {
  const form = { ...open({ memberId: 'anna' }), responsibleId: 'anna' };
  const present = careEventPeople([rex]);
  expect(withPresentPeople(form, {}, present)).toMatchObject({ memberId: 'rex', responsibleId: 'rex' });
  expect(withPresentPeople(form, {}, people)).toBe(form);
  expect(withPresentPeople(form, {}, careEventPeople([]))).toBe(form);

  const edited = anEvent({ memberId: 'former' });
  expect(withPresentPeople(open({ edited }), { edited }, people).memberId).toBe('former');
});
