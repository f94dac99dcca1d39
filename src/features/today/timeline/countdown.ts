import type { TextKey } from '@/core/textKeys';
import type { TextOptions } from '@/core/texts';

interface CountedText {
  key: TextKey<'today'>;
  values?: TextOptions<'today'>;
}

/** Says how far away the next intake is. Days other than today have no count. */
export function describeCountdown(minutesUntilNext: number | null): CountedText {
  if (minutesUntilNext === null) return { key: 'hero.countdown.scheduled' };
  if (minutesUntilNext <= 0) return { key: 'hero.countdown.now' };
  const hours = Math.floor(minutesUntilNext / 60);
  const minutes = minutesUntilNext % 60;
  if (hours === 0) return { key: 'hero.countdown.inMinutes', values: { minutes } };
  if (minutes === 0) return { key: 'hero.countdown.inHours', values: { hours } };
  return { key: 'hero.countdown.inHoursMinutes', values: { hours, minutes } };
}
