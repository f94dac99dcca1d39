import type { Translate } from '@/core/useAppTranslation';

/** A message that is worded each time it is drawn, and so follows the language. */
export type Notice = (t: Translate<'auth'>) => string;
