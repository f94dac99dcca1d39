/*
 * Holds the later parts of the care event form: who is responsible, the notes, the calendar choice
 * and a preview of the plan. None of them keeps what is typed. The form comes in as a prop, and a
 * change goes out through onChange as a whole new form, from which the preview is then drawn
 * again.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { MemberChips } from '@/components/members/MemberChips';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { Card, Checkbox, TextInputField, useTheme } from '@/design';
import { firstWord } from '@/domain/members/firstWord';
import { formatCareRepeatLabel } from '@/domain/records/labels';
import { type CareEventForm, type CareEventPeople, DEFAULT_TIME, isPet, repeatDaysOf } from './careEventForm';
import type { CareEventFieldsProps } from './WhatFields';

/** Who sees to it, and what else there is to know. */
export function WhoFields({ form, people, onChange }: CareEventFieldsProps) {
  const { t } = useAppTranslation('today');
  // With no member chosen, or one that is not in the list, find gives undefined and isPet has to
  // answer for that too. The answer affects nothing but the example shown in the notes field.
  const isForPet = isPet(people.members.find(({ id }) => id === form.memberId));
  return (
    <>
      {people.carers.length > 0 && (
        <MemberChips
          caption={t('careEventForm.responsible')}
          members={people.carers}
          chosenId={form.responsibleId}
          onChoose={({ id }) => onChange({ ...form, responsibleId: id })}
          testID="care-event-responsible"
        />
      )}
      <TextInputField
        label={t('careEventForm.notesLabel')}
        placeholder={t(
          isForPet ? 'careEventForm.notesPlaceholderPet' : 'careEventForm.notesPlaceholderHuman',
        )}
        value={form.notes}
        onChangeText={(notes) => onChange({ ...form, notes })}
        multiline
        numberOfLines={2}
        testID="care-event-notes"
      />
    </>
  );
}

/** The plan in one line, as it will be saved. */
export function PlanPreview({ form, people }: { form: CareEventForm; people: CareEventPeople }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const today = useTodayIso();
  // Looked up among the carers, so an id that matches none of them gives the shorter sentence
  // without a name.
  const carer = people.carers.find(({ id }) => id === form.responsibleId);
  const plan = {
    date: formatShortDateLocalized(form.dateIso || today, locale),
    time: form.timeIso || DEFAULT_TIME,
    repeat: formatCareRepeatLabel(repeatDaysOf(form), locale),
  };
  return (
    <Card tone="low" style={[styles.line, { gap: spacing.md }]}>
      <DecorativeIcon name="status-scheduled" size={24} color={colors.primary} />
      <Text testID="care-event-preview" style={[typography.bodyMd, styles.plan, { color: colors.onSurface }]}>
        {carer
          ? t('careEventForm.previewWithResponsible', { ...plan, responsible: firstWord(carer.name) })
          : t('careEventForm.preview', plan)}
      </Text>
    </Card>
  );
}

interface CalendarChoiceProps {
  form: CareEventForm;
  onChange: (form: CareEventForm) => void;
}

/**
 * Changes just the flag in the form; the calendar itself is not touched here.
 */
export function CalendarChoice({ form, onChange }: CalendarChoiceProps) {
  const { colors, spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <Card tone="low" style={[styles.line, { gap: spacing.md, paddingVertical: spacing.sm }]}>
      <DecorativeIcon name="sys-calendar" size={24} color={colors.primary} />
      <View style={styles.plan}>
        <Checkbox
          label={t('careEventForm.addToCalendar')}
          checked={form.addsToCalendar}
          onToggle={(addsToCalendar) => onChange({ ...form, addsToCalendar })}
          testID="care-event-calendar"
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  plan: { flex: 1, minWidth: 0 },
});
