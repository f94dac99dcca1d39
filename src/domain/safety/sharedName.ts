import { MIN_NAME_LENGTH, MIN_PREFIX_LENGTH, normalizeText } from './matching';

/*
 * Most substances are not in our table. An allergy to one of them is found by its word alone, among whatever else
 * people write beside it, and in either alphabet.
 */

/** Words that stand beside a name in an allergy and on a pack alike, and name nothing themselves. */
const COMMON_WORD = new RegExp(
  `^(?:${[
    // Of the entry.
    'аллерг.*|алерг.*|allerg.*|реакци.*|reaction.*|сыпь|сыпи|rash|отек.*|зуд.?|itch.*|каш[ел].*|cough.*|насморк.*',
    'боль|боли|pain|тошнот.*|nausea|кож[аеи]|skin|глаз.*|eyes?|нос.?|nose|nasal|горл.|throat|hair|собак.*|кош[ек].*|dogs?|cats?',
    'для|при|без|после|все|and|the|for|with|from|after|all|not|препарат.*|лекарств.*|medicines?|medications?|drugs?',
    // Of the pack.
    'таблет.*|tablets?|pills?|капсул.*|capsules?|сироп.?|syrup|гель|gel|маз[ьи]|ointment|крем.?|cream|спрей|spray',
    'капли|drops?|раствор.?|solution|порош.*|powder|укол.*|инъекц.*|injections?|свечи|пластыр.*|patch|вакцин.*|vaccines?',
    'форте|forte|плюс|plus|экстра|extra|дет[еис].*|kids|child.*|мкг|mcg',
    // Of chemistry.
    'кислот.*|acid|витамин.*|vitamins?|натри.|sodium|кали[йя]|potassium|кальци.|calcium|магни.|magnesium',
    'гидрохлорид.?|hydrochloride|хлорид.?|chloride|сульфат.?|sul(?:f|ph)ate|оксид.?|oxide|масл.|oil|экстракт.?|extract',
    'бромид.?|bromide|цитрат.?|citrate|карбонат.?|carbonate|гидроксид.?|hydroxide|листьев|плодов',
  ].join('|')})$`,
);

const CYRILLIC = 'абвгдежзийклмнопрстуфхцчшщыэюяіў';
const AS_LATIN = 'abvgdejziiklmnoprstufhcchhieuaiv';

/** Latin spellings as Russian writes them, in this order. */
const SPELLINGS: readonly (readonly [RegExp, string])[] = [
  [/ph/g, 'f'],
  [/th/g, 't'],
  [/ch/g, 'h'],
  [/x/g, 'ks'],
  [/y/g, 'i'],
  [/w/g, 'v'],
  [/c(?![ei])/g, 'k'],
  [/e$/, ''],
];

/** Letters that the languages put for each other: heparin and гепарин, лидокаин and лідакаін. */
const ALIKE: Readonly<Record<string, string>> = { o: 'a', z: 's', h: 'g' };

/**
 * Tells whether two texts hold the same name.
 *
 * 1. A short word is the same only as it stands.
 * 2. A long one is compared by its sound, and may have another ending: "лидокаина", "Lidocaine".
 */
export function shareName(first: string, second: string): boolean {
  const others = namesIn(second);
  return namesIn(first).some((name) => others.some((other) => name === other || soundAlike(name, other)));
}

function namesIn(text: string): string[] {
  const words = normalizeText(text).match(/\p{L}+/gu) ?? [];
  return words
    .filter((word) => word.length >= MIN_NAME_LENGTH && !COMMON_WORD.test(word))
    .map((word) => (word.length < MIN_PREFIX_LENGTH ? word : soundOf(word)));
}

/** The longest ending that a name takes, as in the Kazakh "лидокаиннен". */
const LONGEST_ENDING = 3;

function soundAlike(first: string, second: string): boolean {
  const [short, long] = first.length < second.length ? [first, second] : [second, first];
  // Both may have an ending: "лактоза", "на лактозу".
  const stem = short.length === long.length ? short.replace(/[aeiu]$/, '') : short;
  return (
    stem.length >= MIN_PREFIX_LENGTH && long.startsWith(stem) && long.length - stem.length <= LONGEST_ENDING
  );
}

function soundOf(word: string): string {
  const latin = SPELLINGS.reduce((spelt, [letters, sound]) => spelt.replace(letters, sound), word);
  return [...latin.replace(/[ьъ]/g, '')]
    .map((letter) => AS_LATIN[CYRILLIC.indexOf(letter)] ?? letter)
    .map((letter) => ALIKE[letter] ?? letter)
    .join('')
    .replace(/(.)\1/g, '$1');
}
