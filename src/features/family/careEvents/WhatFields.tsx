/*
 * Holds the first part of the care event form: for whom it is, of what type, and what is to be
 * done. The chosen member steers the rest, as it decides which types are offered and whether the
 * title's example speaks of a pet or a person. Each change leaves through onChange as a new form,
 * and nothing is kept here.
 */
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { MemberChips } from '@/components/members/MemberChips';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Chip, resolveCareEventIcon, TextInputField } from '@/design';
import { getCareEventLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import { ChipGroup } from './ChipGroup';
import { CARE_EVENT_EXAMPLES } from './careEventChoices';
import {
  type CareEventForm,
  type CareEventPeople,
  isPet,
  typesFor,
  withMember,
  withType,
} from './careEventForm';

/**
 * The contract shared with WhoFields: onChange expects the complete next form, so a caller spreads
 * the current one and replaces a field.
 */
export interface CareEventFieldsProps {
  form: CareEventForm;
  people: CareEventPeople;
  onChange: (form: CareEventForm) => void;
}

const AVATAR_SIZE = 30;

/** Who needs what. */
export function WhatFields({ form, people, onChange }: CareEventFieldsProps) {
  const { t, locale } = useAppTranslation('today');
  const chosen = people.members.find(({ id }) => id === form.memberId);
  // An event made by a newer version may be of a type unknown here.
  const examples = CARE_EVENT_EXAMPLES[form.type] ?? CARE_EVENT_EXAMPLES.PROCEDURE;
  // A pet is told apart by its species, as in 'Rex (dog)'. A species that is missing or blank
  // gives the general word for a pet instead.
  const labelOf = (member: FamilyMember) =>
    isPet(member)
      ? `${member.name} (${trimmed(member.petMeta?.species) || t('common.petLower')})`
      : member.name;
  // The title field wraps but must stay a single line of text, so a line break and the blanks
  // before it become one space: 'Vet', two breaks and 'visit' end up as 'Vet visit'.
  return (
    <>
      {people.members.length > 0 && (
        <MemberChips
          caption={t('careEventForm.forWhom')}
          members={people.members}
          chosenId={form.memberId}
          onChoose={(member) => onChange(withMember(form, member))}
          labelOf={labelOf}
          pictureOf={(member) => <MemberAvatar member={member} size={AVATAR_SIZE} bordered={false} />}
          testID="care-event-member"
        />
      )}
      <ChipGroup caption={t('careEventForm.eventType')}>
        {typesFor(chosen).map((type) => (
          <Chip
            key={type}
            icon={resolveCareEventIcon(type)}
            label={getCareEventLabel(type, locale)}
            selected={type === form.type}
            onPress={() => onChange(withType(form, type))}
            testID={`care-event-type-${type}`}
          />
        ))}
      </ChipGroup>
      <TextInputField
        label={t('careEventForm.whatToDo')}
        placeholder={t(isPet(chosen) ? examples.pet : examples.person)}
        value={form.title}
        onChangeText={(title) => onChange({ ...form, title: title.replace(/\s*\n/g, ' ') })}
        autoComplete="off"
        // One line would cut off the examples.
        multiline
        numberOfLines={2}
        testID="care-event-title"
      />
    </>
  );
}
