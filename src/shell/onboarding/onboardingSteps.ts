/** In their order. */
export const ONBOARDING_STEPS = [
  { key: 'profile', icon: 'nav-profile' },
  { key: 'member', icon: 'nav-family' },
  { key: 'medication', icon: 'nav-medications' },
  { key: 'time', icon: 'status-scheduled' },
  { key: 'notifications', icon: 'nav-notifications' },
  { key: 'privacy', icon: 'sys-security' },
  { key: 'invite', icon: 'fam-invite' },
] as const;

export type OnboardingStep = (typeof ONBOARDING_STEPS)[number]['key'];

export function stepIndex(step: OnboardingStep): number {
  return ONBOARDING_STEPS.findIndex(({ key }) => key === step);
}

/** Null after the last step. */
export function stepAfter(step: OnboardingStep, medicationName: string): OnboardingStep | null {
  return neighbour(step, 1, medicationName);
}

/** Null before the first step. */
export function stepBefore(step: OnboardingStep, medicationName: string): OnboardingStep | null {
  return neighbour(step, -1, medicationName);
}

function neighbour(step: OnboardingStep, direction: 1 | -1, medicationName: string): OnboardingStep | null {
  // Without a medication there is nothing to choose a time for.
  const path = ONBOARDING_STEPS.map(({ key }) => key).filter(
    (key) => key !== 'time' || medicationName.trim(),
  );
  return path[path.indexOf(step) + direction] ?? null;
}
