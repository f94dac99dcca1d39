import type { Translate } from '@/core/useAppTranslation';
import { reminderReach } from '@/notifications/reminderReach';
import { type OnboardingAnswers, timeOrDefault } from './onboardingAnswers';
import type { OnboardingStep } from './onboardingSteps';

/** What has been answered so far, a line for each step. */
export function checklistTexts(
  answers: OnboardingAnswers,
  t: Translate<'auth'>,
): Record<OnboardingStep, string> {
  const orOptional = (text: string) => text.trim() || t('onboarding.optionalValue');
  const owner = answers.ownerName.trim() || t('onboarding.defaultYou');
  const space = answers.spaceName.trim();
  const mode = t(answers.isMasked ? 'onboarding.privacyHidden' : 'onboarding.privacyFull');
  return {
    profile: space
      ? t('onboarding.checklist.profileWithSpace', { owner, space })
      : t('onboarding.checklist.profile', { owner }),
    member: t('onboarding.checklist.member', { value: orOptional(answers.memberName) }),
    medication: t('onboarding.checklist.medication', { value: orOptional(answers.medicationName) }),
    time: answers.medicationName.trim()
      ? t('onboarding.checklist.scheduleSet', { time: timeOrDefault(answers.intakeTime) })
      : t('onboarding.checklist.scheduleUnset'),
    notifications: t(
      reminderReach() === 'alarms'
        ? 'onboarding.checklist.notifications'
        : 'onboarding.checklist.notificationsPlain',
    ),
    privacy: t('onboarding.checklist.privacy', { mode }),
    invite: t('onboarding.checklist.ready'),
  };
}
