/*
 * The alarm module and the app share no table of ids: each computes these numbers from a slot's id. A phone's
 * module does so in another language, so every step here works on the bits that it has there too.
 */

export const CODE_MASK = 0x3fffffff;
const PRE_KEY = 0x10000003;
const REPEAT_KEY = 0x20000001;

/** Hashes the text's UTF-16 units to a signed 32-bit integer. */
export function stringHash32(text: string): number {
  let hash = 0;
  for (let index = 0; index < text.length; index++) hash = (Math.imul(31, hash) + text.charCodeAt(index)) | 0;
  return hash;
}

/** The request code of a slot's alarm. Its primary and its snoozed alarm share one. */
export function requestCodeForSlot(slotId: string, isRepeat: boolean, isPre = false): number {
  const primary = stringHash32(slotId) & CODE_MASK;
  if (isPre) return (primary ^ PRE_KEY) & CODE_MASK;
  return isRepeat ? primary ^ REPEAT_KEY : primary;
}
