import { router, useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { doublePressOver } from '@/components/presses/pressOnce';
import { useLeaveOnce } from '@/components/presses/useLeaveOnce';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { onBackButton } from '@/platform/backButton';
import { useKalvioStore } from '@/store/useKalvioStore';
import { carryOut, NOTHING_ADDED } from './carryOut';
import { initialAnswers, type OnboardingAnswers } from './onboardingAnswers';
import { type OnboardingStep, stepAfter, stepBefore } from './onboardingSteps';

/** Answers live as long as the screen. Each is written when its step is left forwards, so leaving early keeps the rest. */
export function useOnboarding() {
  const [answers, setAnswers] = useState(() => initialAnswers(useKalvioStore.getState().snapshot));
  const [step, setStep] = useState<OnboardingStep>('profile');
  const [added, setAdded] = useState(NOTHING_ADDED);
  const [hasFailed, setHasFailed] = useState(false);
  const { running, run } = useSingleFlight<'goOn' | 'leave'>();
  const leaveOnce = useLeaveOnce();

  const openToday = () => leaveOnce(() => router.replace('/(tabs)/today'));
  const openTodaySafely = async () => {
    await doublePressOver();
    openToday();
  };

  const handlePrimary = async () => {
    const outcome = await carryOut(step, answers, added);
    setAdded(outcome.added);
    setHasFailed(!outcome.isSaved);
    if (!outcome.isSaved) return;
    const next = stepAfter(step, answers.medicationName);
    if (next) setStep(next);
    else await openTodaySafely();
  };

  const goBack = () => {
    if (running) return;
    setHasFailed(false);
    const previous = stepBefore(step, answers.medicationName);
    if (previous) setStep(previous);
    else leaveOnce(() => router.replace('/(auth)/welcome'));
  };

  // Nothing lies beneath this screen: left to itself, the phone's Back would close the app on a half-filled step.
  const isFocused = useIsFocused();
  const stepBack = useEffectEvent(goBack);
  useEffect(() => (isFocused ? onBackButton(() => stepBack()) : undefined), [isFocused]);

  return {
    answers,
    change: (changed: Partial<OnboardingAnswers>) => setAnswers((present) => ({ ...present, ...changed })),
    step,
    added,
    running,
    hasFailed,
    handlePrimary: () => void run('goOn', handlePrimary),
    goBack,
    setUpLater: () => void run('leave', openTodaySafely),
    skip: openToday,
  };
}
