import { codeWord } from '@/domain/records/storedTexts';
/** What the viewer may do with an intake, as the card is told. */
export interface AllowedActions {
  take: boolean;
  remind: boolean;
  snooze: boolean;
  skip: boolean;
}

export type ScheduleCardAction = keyof AllowedActions;

/**
 * The buttons under an intake, in their order.
 *  1. A taken one has none: undoing stands beside its name.
 *  2. A missed one can still be taken, and its member reminded.
 *  3. One taken as needed can only be taken.
 *  4. Any other is taken, snoozed or skipped; who may not take it can remind instead.
 */
export function scheduleCardActions(status: string, allowed: AllowedActions): ScheduleCardAction[] {
  return offeredActions(codeWord(status), allowed.take).filter((action) => allowed[action]);
}

function offeredActions(status: string, mayTake: boolean): ScheduleCardAction[] {
  switch (status) {
    case 'TAKEN':
      return [];
    case 'MISSED':
      return ['take', 'remind'];
    case 'PRN':
      return ['take'];
    default:
      return [mayTake ? 'take' : 'remind', 'snooze', 'skip'];
  }
}
