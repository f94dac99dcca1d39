import { comparableName } from '../cabinet/courseNames';
import {
  inEitherSpelling,
  MIN_NAME_LENGTH,
  MIN_PREFIX_LENGTH,
  normalizeText,
  WORD_END,
  WORD_START,
} from './matching';

/*
 * Most substances are not in our table. An allergy to one of them is found by its word alone, among whatever else
 * people write beside it, and in either alphabet.
 */

const COMMON_WORDS = [
  // Of the entry.
  'аллерг.*|алерг.*|allerg.*|реакци.*|reaction.*|сыпь|сыпи|rash|зуд.?|itch.*|каш(?:е|л).*|cough.*|насморк.*',
  'боль|боли|pain|тошнот.*|nausea|кож.|skin|глаз.*|eyes?|нос.?|nose|nasal|горл.|throat|лиц.|face|hair|собак.*|кош(?:е|к).*|dogs?|cats?',
  'для|при|без|после|все|and|the|for|with|from|after|all|not|препарат.*|лекарств.*|medicines?|medications?|drugs?',
  // Of the pack.
  'таблет.*|tablets?|pills?|капсул.*|capsules?|сироп.?|syrup|гель|gel|маз.|ointment|крем.?|cream|спрей|spray',
  'капли|drops?|раствор.?|solution|порош.*|powder|укол.*|инъекц.*|injections?|свечи|пластыр.*|patch|вакцин.*|vaccines?',
  'форте|forte|плюс|plus|экстра|extra|дет(?:е|и|с).*|kids|child.*|baby|мкг|mcg',
  // Of chemistry.
  'кислот.*|acid|витамин.*|vitamins?|натри.|sodium|кали(?:й|я|ю)|potassium|кальци.|calcium|магни.|magnesium',
  'гидрохлорид.?|hydrochloride|хлорид.?|chloride|сульфат.?|sul(?:f|ph)ate|оксид.?|oxide|масл.|oil|экстракт.?|extract',
  'бромид.?|bromide|цитрат.?|citrate|карбонат.?|carbonate|гидроксид.?|hydroxide|листьев|плодов',
];

/** Those that count only as they stand. */
const FURTHER_COMMON_WORDS = [
  // "Атек" is the beginning of "Атектура".
  'отек.*',
  // What Belarusian has other words for.
  'сып|сыпу|высып.*|ацек.?.?|сверб.*|кашал.*|болю|млосн.*|скур.|твар.?|воч.*|вач.*|кот.?|котк.*|кат.|катоў|пасля|усе|супраць',
  'лек(?:і|аў|ам|амі)|сродак|сродк.*|кропл.*|екцы.*|свечк.|дзец.*|дзіц.*|дзяц.*|алей|алейн.*|алеем|алею|лісц.*|пладоў',
  // And Kazakh.
  'бөрт.*|ісін.*|қыш.*|жөтел.*|тұмау.*|ауыр.*|ауру|ауруы.*|жүрек.*|айну|тері.*|бет|бетт?і.*|көз.*|мұры?н.*|тама(?:қ|ғ).*|жүн.*',
  'итке|иттер.*|мысы(?:қ|ғ).*|үшін|арналған|бір|кейін|және|барлық|қарсы|емес|дәрі.*|шәрбат.*|гелі|майы?|жақпа.*|тамшы.*',
  'ерітінді.*|ұнта(?:қ|ғ).*|екпе.*|жапсырма.*|бала|балаға|балалар.*|дәрумен.*|экстрактісі|жапыра(?:қ|ғ).*|жеміс.*',
];

/** What stands beside a name in an allergy and on a pack alike, and names nothing itself. */
const COMMON_WORD = new RegExp(
  `^(?:${[...COMMON_WORDS.map(inEitherSpelling), ...FURTHER_COMMON_WORDS].join('|')})$`,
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
  // And Belarusian: "ранітыдзін", "нікацін".
  [/дз/g, 'д'],
  [/ц(?=і)/g, 'т'],
];

/** Letters that the languages put for each other: heparin and гепарин, лидокаин and лідакаін. */
const ALIKE: Readonly<Record<string, string>> = { o: 'a', z: 's', h: 'g' };

/**
 * Tells whether two texts hold the same name, given the names in each.
 *
 * 1. A short word is the same only as it stands, but for a few endings: "йоду", "найзға".
 * 2. A long one is compared by its sound, and may have another ending: "лидокаина", "Lidocaine".
 */
export function shareName(first: readonly string[], second: readonly string[]): boolean {
  return first.some((name) => second.some((other) => name === other || soundAlike(name, other)));
}

/** Iodine in any case, and other short names before the Kazakh endings of "to" and "from". */
const SHORT_STEM = /^йод(?=(?:[ауе]|[ао]м|зе|тан)$)|^.{3,6}(?=[қғ]а$)|^.{4,6}(?=(?:[кг]е|[днт][ае]н)$)/;

export function namesIn(text: string): string[] {
  const normalized = normalizeText(text);
  const words = normalized.match(/\p{L}+/gu) ?? [];
  const names = words
    .filter((word) => word.length >= MIN_NAME_LENGTH && !COMMON_WORD.test(word))
    .flatMap((word) => [word, ...(word.match(SHORT_STEM) ?? [])])
    .map((word) => (word.length < MIN_PREFIX_LENGTH ? word : soundOf(word)));
  return [...names, ...vitaminsIn(normalized)];
}

/** A vitamin's letter and its figure: "с", "в12", "рр". */
const LETTER = `${WORD_START}(?:рр|\\p{L}\\d*)${WORD_END}`;
const VITAMIN = new RegExp(
  [
    // "вітамін C", "витамины группы B", "витамины A, E и B12".
    `(?<=(?:[vв]итамин|дәрумен)\\p{L}*(?: груп\\p{L}*)? (?:${LETTER}(?:,| и) )*)${LETTER}`,
    // "C дәрумені", "B тобындағы дәрумендер".
    `${LETTER}(?= (?:тоб\\p{L}* )?(?:дәрумен|витамин[ид]))`,
  ].join('|'),
  'gu',
);

/** Only its letter tells a vitamin from the others, in either alphabet. People write "B12", "Б 12" and "В-12". */
function vitaminsIn(text: string): string[] {
  const read = comparableName(text)
    .replaceAll('-', ' ')
    .replace(/(?<!\p{L})[бв](?!\p{L})(?: (?=\d))?/gu, 'в');
  // The group "vitamin в" begins like "vitamin в12.", which "vitamin в1." does not.
  return (read.match(VITAMIN) ?? []).map((letter) => `vitamin ${letter}`.replace(/\d$/, '$&.'));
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
