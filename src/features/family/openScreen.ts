import { type Href, router } from 'expo-router';
import { createPressGuard } from '@/features/today/pressGuard';

const guard = createPressGuard();

/** For what a double press must not do twice, to the same thing or to what has taken its place. */
export function pressOnce(act: () => void): void {
  if (guard.accepts()) act();
}

/** Opens a screen above this one. */
export function openScreen(href: Href): void {
  pressOnce(() => router.push(href));
}

export function openNewMember(): void {
  openScreen('/family/member/new');
}
