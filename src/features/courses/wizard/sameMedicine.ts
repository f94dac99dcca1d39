import { comparableName } from '@/domain/cabinet/courseNames';

export interface NamedMedicine {
  name: string;
  /** As its pack says it; empty where nobody knows. */
  strength: string;
}

/** In a shorter word one letter makes another medicine: vitamin C is not vitamin D. */
const SHORTEST_WITH_SLIP = 5;

/**
 * Tells whether two names stand for one medicine, whatever follows them: "Nurofen 200 mg" and "Nurofen for Misha" are
 * Nurofen. A slip in a letter of a long word does not count.
 */
export function isSameName(one: string, other: string): boolean {
  const [words, others] = [one, other]
    .map((name) => readName(name).words.split(' '))
    .sort((a, b) => a.length - b.length);
  return words[0] !== '' && words.every((word, at) => word === others[at] || isOneSlipAway(word, others[at]));
}

/** Tells whether it is also as strong, as far as both say so. */
export function isSameMedicine(one: NamedMedicine, other: NamedMedicine): boolean {
  const [a, b] = [one, other].map(({ name, strength }) => readName(`${name} ${strength}`).figure);
  return isSameName(one.name, other.name) && (!a || !b || a === b);
}

/** Tells whether two names differ in nothing but how strong the medicine is. */
export function isSameButForStrength(one: string, other: string): boolean {
  const [{ words }, { words: others }] = [one, other].map(readName);
  return words !== '' && words === others;
}

/** Parts a name from the first figure that stands by itself: "Vitamin D3 2000 IU" is "vitamin d3" of 2000. */
function readName(name: string): { words: string; figure: string | undefined } {
  const text = comparableName(name);
  const figure = /,?\s[(·–-]?\s?(\d[\d.]*)/.exec(text);
  return { words: text.slice(0, figure?.index), figure: figure?.[1] };
}

/** One letter too many, too few, wrong, or swapped with the next. */
function isOneSlipAway(a: string, b: string): boolean {
  const shorter = Math.min(a.length, b.length);
  let start = 0;
  while (start < shorter && a[start] === b[start]) start++;
  let end = 0;
  while (end < shorter - start && a.at(-1 - end) === b.at(-1 - end)) end++;
  const [restOfA, restOfB] = [a, b].map((word) => word.slice(start, word.length - end));
  const isSwapped = restOfA.length === 2 && restOfA === [...restOfB].reverse().join('');
  const isSlight = isSwapped || Math.max(restOfA.length, restOfB.length) === 1;
  return isSlight && shorter >= SHORTEST_WITH_SLIP && !/\d/.test(restOfA + restOfB);
}
