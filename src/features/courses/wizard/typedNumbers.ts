const PLAIN_NUMBER = /^[+-]?(\d+\.?\d*|\.\d+)$/;

/** Reads a number as people type it: "1,5" is one and a half. An empty text is 0, one that is no number NaN. */
export function readTypedNumber(text: string): number {
  const plain = text.replace(',', '.').trim();
  return plain === '' || PLAIN_NUMBER.test(plain) ? Number(plain) : Number.NaN;
}

/** Takes the fallback for 0 as well, which none of these fields means. */
export function typedNumberOr(text: string, fallback: number): number {
  return readTypedNumber(text) || fallback;
}
