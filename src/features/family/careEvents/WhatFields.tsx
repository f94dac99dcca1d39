import { useAppTranslation } from '@/core/useAppTranslation';
import { Avatar, Chip, resolveCareEventIcon, resolveMemberAvatarSource, TextInputField } from '@/design';
import { getCareEventLabel } from '@/domain/labels';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/storedTexts';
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
  const examples = CARE_EVENT_EXAMPLES[form.type];
  return (
    <>
      {people.members.length > 0 && (
        <ChipGroup inOneRow caption={t('careEventForm.forWhom')}>
          {people.members.map((member) => (
            <MemberChip
              key={member.id}
              member={member}
              selected={member === chosen}
              onPress={() => onChange(withMember(form, member))}
            />
          ))}
        </ChipGroup>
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
        placeholder={examples && t(isPet(chosen) ? examples.pet : examples.person)}
        value={form.title}
        onChangeText={(title) => onChange({ ...form, title })}
        autoComplete="off"
        testID="care-event-title"
      />
    </>
  );
}

interface MemberChipProps {
  member: FamilyMember;
  selected: boolean;
  onPress: () => void;
}

function MemberChip({ member, selected, onPress }: MemberChipProps) {
  const { t } = useAppTranslation('today');
  const species = trimmed(member.petMeta?.species) || t('common.petLower');
  return (
    <Chip
      leading={
        <Avatar
          name={member.name}
          initials={member.initials}
          source={resolveMemberAvatarSource(member)}
          isPet={isPet(member)}
          size={AVATAR_SIZE}
          bordered={false}
        />
      }
      label={isPet(member) ? `${member.name} (${species})` : member.name}
      selected={selected}
      onPress={onPress}
      testID={`care-event-member-${member.id}`}
    />
  );
}
