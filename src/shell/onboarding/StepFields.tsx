import { TextInputField } from '@/components/controls/TextInputField';
import { ToggleSwitch } from '@/components/controls/ToggleSwitch';
import { TimePickerField } from '@/components/forms/TimePickerField';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { Added } from './carryOut';
import { DEFAULT_INTAKE_TIME, type OnboardingAnswers } from './onboardingAnswers';
import type { OnboardingStep } from './onboardingSteps';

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
  const courseAdded = added.hasCourse
    ? t('cabinet.courseAdded', { ns: 'store', name: medicationName.trim() })
    : undefined;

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
        <TextInputField
          label={t('onboarding.fields.medNameLabel')}
          placeholder={t('onboarding.fields.medNamePlaceholder')}
          value={medicationName}
          onChangeText={(name) => onChange({ medicationName: name })}
          editable={!added.hasCourse}
          hint={courseAdded}
          testID="onboarding-medication-name-input"
        />
      );
    case 'time':
      return added.hasCourse ? (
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
      );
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
    case 'notifications':
    case 'invite':
      return null;
  }
}
