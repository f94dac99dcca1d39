import { FIGURE_RULES, figureFault, readFigure } from '@/domain/intakes/typedFigures';
import type { CareEvent } from '@/domain/records/care';
import type { CareEventType } from '@/domain/records/enumerations';
import { getCareEventLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import {
  CARE_EVENT_COUNTERPARTS,
  CARE_EVENT_DEFAULT_REPEAT_DAYS,
  CARE_EVENT_REPEAT_PRESETS,
  PERSON_CARE_EVENT_TYPES,
  PET_CARE_EVENT_TYPES,
} from './careEventChoices';

export const DEFAULT_TIME = '10:00';
const DEFAULT_REPEAT_DAYS = 7;
/** Stands for the user of a device whose family has no members. */
const NOBODY_ELSE = 'member_self';

export interface CareEventForm {
  type: CareEventType;
  title: string;
  memberId: string;
  responsibleId: string;
  dateIso: string;
  timeIso: string;
  /** Null: one time. */
  presetDays: number | null;
  /** `customDays`, as it was typed, holds instead of the preset. */
  isCustomRepeat: boolean;
  customDays: string;
  /** Until a repeat is chosen by hand, each type brings its own. */
  isRepeatChosen: boolean;
  notes: string;
  addsToCalendar: boolean;
}

/** Who an event can be for, and who can see to it. */
export interface CareEventPeople {
  members: readonly FamilyMember[];
  carers: readonly FamilyMember[];
}

/** What the form was opened with. */
export interface CareEventStart {
  edited?: CareEvent;
  memberId?: string;
  /** Whom a new event is for, unless a member is named, and who sees to it: what he is responsible for, he may plan. */
  viewerId?: string;
}

export function careEventPeople(members: readonly FamilyMember[]): CareEventPeople {
  const present = members.filter((member) => !member.isArchived);
  return { members: present, carers: present.filter((member) => !isPet(member)) };
}

export function isPet(member: FamilyMember | undefined): boolean {
  return member?.role === 'PET_NO_DEVICE';
}

export function openCareEventForm(
  start: CareEventStart,
  people: CareEventPeople,
  today: string,
  addsToCalendar: boolean,
): CareEventForm {
  const { edited } = start;
  const presetDays = edited ? edited.repeatDays || null : DEFAULT_REPEAT_DAYS;
  return {
    type: edited?.type ?? 'PROCEDURE',
    title: edited?.title ?? '',
    memberId: firstMemberId(start, people),
    responsibleId: firstResponsibleId(start, people),
    dateIso: edited?.dateIso ?? today,
    timeIso: edited?.timeIso ?? DEFAULT_TIME,
    presetDays,
    isCustomRepeat: !CARE_EVENT_REPEAT_PRESETS.some(({ days }) => days === presetDays),
    customDays: String(presetDays ?? DEFAULT_REPEAT_DAYS),
    isRepeatChosen: edited !== undefined,
    notes: edited?.notes ?? '',
    addsToCalendar: !edited && addsToCalendar,
  };
}

function firstMemberId({ edited, memberId, viewerId }: CareEventStart, { members }: CareEventPeople): string {
  return edited?.memberId || memberId || firstOf(members, viewerId);
}

function firstResponsibleId(
  { edited, viewerId }: CareEventStart,
  { members, carers }: CareEventPeople,
): string {
  return edited?.responsibleId || firstOf(carers.length > 0 ? carers : members, viewerId);
}

function firstOf(members: readonly FamilyMember[], viewerId: string | undefined): string {
  return (members.find(({ id }) => id === viewerId) ?? members[0])?.id || NOBODY_ELSE;
}

/** Whoever has left the family while the form was open gives way to whom it would have begun with. */
export function withPresentPeople(
  form: CareEventForm,
  start: CareEventStart,
  people: CareEventPeople,
): CareEventForm {
  const isPresent = (memberId: string) => people.members.some(({ id }) => id === memberId);
  if (people.members.length === 0 || (isPresent(form.memberId) && isPresent(form.responsibleId))) return form;
  return {
    ...form,
    memberId: isPresent(form.memberId) ? form.memberId : firstMemberId(start, people),
    responsibleId: isPresent(form.responsibleId) ? form.responsibleId : firstResponsibleId(start, people),
  };
}

export function typesFor(member: FamilyMember | undefined): readonly CareEventType[] {
  return isPet(member) ? PET_CARE_EVENT_TYPES : PERSON_CARE_EVENT_TYPES;
}

export function withType(form: CareEventForm, type: CareEventType): CareEventForm {
  if (form.isRepeatChosen) return { ...form, type };
  const presetDays = CARE_EVENT_DEFAULT_REPEAT_DAYS[type];
  return {
    ...form,
    type,
    presetDays,
    isCustomRepeat: false,
    customDays: presetDays === null ? form.customDays : String(presetDays),
  };
}

/** The repeat stays, also where the type changes with the member. */
export function withMember(form: CareEventForm, member: FamilyMember): CareEventForm {
  const type = typesFor(member).includes(form.type)
    ? form.type
    : (CARE_EVENT_COUNTERPARTS[form.type] ?? 'PROCEDURE');
  return { ...form, memberId: member.id, type };
}

export function withPresetRepeat(form: CareEventForm, presetDays: number | null): CareEventForm {
  return { ...form, presetDays, isCustomRepeat: false, isRepeatChosen: true };
}

export function withCustomRepeat(form: CareEventForm): CareEventForm {
  return { ...form, isCustomRepeat: true, isRepeatChosen: true };
}

/** Null for one time, and while the typed days are none. */
export function repeatDaysOf({ isCustomRepeat, customDays, presetDays }: CareEventForm): number | null {
  return isCustomRepeat ? readFigure(customDays, FIGURE_RULES.days) : presetDays;
}

/** Says what keeps the event from being saved, if anything does. */
export function repeatFault({ isCustomRepeat, customDays }: CareEventForm): string | null {
  return isCustomRepeat ? figureFault(customDays, FIGURE_RULES.days) : null;
}

/** What the form says of the event. Whatever was left empty has a usual value. */
export function careEventFromForm(
  form: CareEventForm,
  today: string,
): Omit<CareEvent, 'id' | 'status' | 'updatedAtEpochMs'> {
  return {
    type: form.type,
    title: form.title.trim() || getCareEventLabel(form.type),
    memberId: form.memberId,
    responsibleId: form.responsibleId,
    dateIso: trimmed(form.dateIso) || today,
    timeIso: trimmed(form.timeIso) || DEFAULT_TIME,
    repeatDays: repeatDaysOf(form),
    notes: form.notes.trim() || undefined,
  };
}
