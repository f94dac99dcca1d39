import { router } from 'expo-router';
import { useState } from 'react';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useSingleFlight } from '../auth/useSingleFlight';
import { carryOut, NOTHING_ADDED } from './carryOut';
import { initialAnswers, type OnboardingAnswers } from './onboardingAnswers';
import { type OnboardingStep, stepAfter, stepBefore } from './onboardingSteps';

const openToday = () => router.replace('/(tabs)/today');

/** Answers live as long as the screen. Each is written when its step is left forwards, so leaving early keeps the rest. */
export function useOnboarding() {
  const [answers, setAnswers] = useState(() => initialAnswers(useKalvioStore.getState().snapshot));
  const [step, setStep] = useState<OnboardingStep>('profile');
  const [added, setAdded] = useState(NOTHING_ADDED);
  const [hasFailed, setHasFailed] = useState(false);
  const { running, run } = useSingleFlight<'save'>();
  const isSaving = running !== null;

  const goOn = async () => {
    const outcome = await carryOut(step, answers, added);
    setAdded(outcome.added);
    setHasFailed(!outcome.isSaved);
    if (!outcome.isSaved) return;
    const next = stepAfter(step, answers.medicationName);
    if (next) setStep(next);
    else openToday();
  };

  const goBack = () => {
    if (isSaving) return;
    setHasFailed(false);
    const previous = stepBefore(step, answers.medicationName);
    if (previous) setStep(previous);
    else router.replace('/(auth)/welcome');
  };

  return {
    answers,
    change: (changed: Partial<OnboardingAnswers>) => setAnswers((present) => ({ ...present, ...changed })),
    step,
    added,
    isSaving,
    hasFailed,
    goOn: () => void run('save', goOn),
    goBack,
    leave: openToday,
  };
}
