/*
 * Shows the inputs that belong to the current onboarding step. The fields are controlled: their
 * values come from answers, and each edit goes up through onChange as a partial object with just
 * the changed answer. The ids in added decide what is locked, memberId for the member's name and
 * courseMemberId for the medication and its time. WhoTakesIt heads those last two steps, so that
 * both name the same person.
 */
import { Text } from 'react-native';
import { TextInputField } from '@/components/controls/TextInputField';
import { ToggleSwitch } from '@/components/controls/ToggleSwitch';
import { TimePickerField } from '@/components/forms/TimePickerField';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import type { Added } from './carryOut';
import { DEFAULT_INTAKE_TIME, type OnboardingAnswers } from './onboardingAnswers';
import type { OnboardingStep } from './onboardingSteps';

/**
 * onChange takes only what changed, so the receiver has to merge it into the answers and not put
 * it in their place.
 */
interface StepFieldsProps {
  step: OnboardingStep;
  answers: OnboardingAnswers;
  added: Added;
  onChange: (changed: Partial<OnboardingAnswers>) => void;
}

/** What has been added to the family is changed on its own screen from then on: here it stands still. */
export function StepFields({ step, answers, added, onChange }: StepFieldsProps) {
  const { t } = useAppTranslation('auth');
  const { memberName, medicationName, intakeTime } = answers;
  // Medication and time belong to the same course, so both steps show this hint once it is added.
  // Until then it is undefined and the fields have no hint. The name is trimmed for the sentence
  // only; the field still shows it as typed.
  const courseAdded = added.courseMemberId
    ? t('cabinet.courseAdded', { ns: 'store', name: medicationName.trim() })
    : undefined;

  // Each step has its case, also those without fields, so a new step must be given one here.
  switch (step) {
    case 'profile':
      return (
        <>
          <TextInputField
            label={t('onboarding.fields.ownerNameLabel')}
            placeholder={t('onboarding.fields.ownerNamePlaceholder')}
            value={answers.ownerName}
            onChangeText={(ownerName) => onChange({ ownerName })}
            autoComplete="name"
            testID="onboarding-owner-name-input"
          />
          <TextInputField
            label={t('onboarding.fields.spaceNameLabel')}
            placeholder={t('onboarding.fields.spaceNamePlaceholder')}
            value={answers.spaceName}
            onChangeText={(spaceName) => onChange({ spaceName })}
            testID="onboarding-space-name-input"
          />
        </>
      );
    // The id locks the field and brings the hint at the same moment, so the user sees why the name
    // no longer changes.
    case 'member':
      return (
        <TextInputField
          label={t('onboarding.fields.memberNameLabel')}
          placeholder={t('onboarding.fields.memberNamePlaceholder')}
          value={memberName}
          onChangeText={(name) => onChange({ memberName: name })}
          editable={!added.memberId}
          hint={added.memberId ? t('main.memberAdded', { ns: 'store', name: memberName.trim() }) : undefined}
          testID="onboarding-member-name-input"
        />
      );
    case 'medication':
      return (
        <>
          <WhoTakesIt answers={answers} added={added} />
          <TextInputField
            label={t('onboarding.fields.medNameLabel')}
            placeholder={t('onboarding.fields.medNamePlaceholder')}
            value={medicationName}
            onChangeText={(name) => onChange({ medicationName: name })}
            editable={!added.courseMemberId}
            hint={courseAdded}
            testID="onboarding-medication-name-input"
          />
        </>
      );
    // An added time is shown in a plain text field that cannot be edited, in place of the picker.
    // The placeholder of the picker is only shown as a suggestion and is not itself an answer.
    case 'time':
      return (
        <>
          <WhoTakesIt answers={answers} added={added} />
          {added.courseMemberId ? (
            <TextInputField
              label={t('onboarding.fields.timeLabel')}
              value={intakeTime}
              editable={false}
              hint={courseAdded}
              testID="onboarding-added-time"
            />
          ) : (
            <TimePickerField
              label={t('onboarding.fields.timeLabel')}
              placeholder={DEFAULT_INTAKE_TIME}
              value={intakeTime}
              onChange={(time) => onChange({ intakeTime: time })}
              testID="onboarding-time-input"
            />
          )}
        </>
      );
    // Nothing in added locks this switch: it can still be changed when the user comes back to the
    // step.
    case 'privacy':
      return (
        <ToggleSwitch
          label={t('onboarding.fields.privacyMaskedLabel')}
          subtitle={t('onboarding.fields.privacyMaskedSubtitle')}
          value={answers.isMasked}
          onValueChange={(isMasked) => onChange({ isMasked })}
          testID="onboarding-masked-switch"
        />
      );
    // These two steps consist of their introduction and buttons alone.
    case 'notifications':
    case 'invite':
      return null;
  }
}

/** The first medication is that of the member who was added, which nobody would guess who means to enter his own. */
function WhoTakesIt({ answers, added }: Pick<StepFieldsProps, 'answers' | 'added'>) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const { memberId, courseMemberId } = added;
  // Before the course exists, the added member is assumed: memberId 'a' with no courseMemberId
  // compares 'a' with 'a' and gives true. Once it exists, its own member counts: with
  // courseMemberId 'b' the result is false and the owner is named. Without an added member the
  // first test already gives false.
  const isOfAdded = memberId !== null && (courseMemberId ?? memberId) === memberId;
  const taker = isOfAdded ? answers.memberName : answers.ownerName;
  // Uses || and not ??, because a name of blanks trims to an empty text, which must also fall back
  // to the default word.
  const name = taker.trim() || t('onboarding.defaultYou');
  return (
    <Text style={[typography.titleMd, { color: colors.onSurface }]}>
      {t('onboarding.fields.whoTakesIt', { name })}
    </Text>
  );
}
