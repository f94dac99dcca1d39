import { randomUuid } from '@/platform/random';

/** Gives a new random UUID: 36 characters, lower case. */
export function generateClientUuid(): string {
  return randomUuid();
}
