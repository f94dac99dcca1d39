// Pet species: the list that pickers offer, and recognising one in what people typed.
import { type TextOptions, tCore } from '@/core/texts';
import { folded, trimmed } from '@/domain/records/storedTexts';

const species = [
  { id: 'cat', icon: 'fam-pet-cat' },
  { id: 'dog', icon: 'fam-pet-dog' },
  { id: 'bird', icon: 'fam-pet-bird' },
  { id: 'turtle', icon: 'fam-pet-turtle' },
  { id: 'fish', icon: 'fam-pet-fish' },
  { id: 'hamster', icon: 'fam-pet-hamster' },
  { id: 'rabbit', icon: 'fam-pet-rabbit' },
  { id: 'guinea-pig', icon: 'fam-pet-guinea-pig' },
  { id: 'rat', icon: 'fam-pet-rat' },
  { id: 'ferret', icon: 'fam-pet-ferret' },
  { id: 'lizard', icon: 'fam-pet-lizard' },
  { id: 'other', icon: 'fam-pet' },
] as const;

export type PetSpeciesId = (typeof species)[number]['id'];
export type PetSpeciesIcon = (typeof species)[number]['icon'];
type Language = TextOptions['lng'];

/** The texts are looked up whenever they are read, so that they follow the language. */
export interface PetSpeciesOption {
  readonly id: PetSpeciesId;
  readonly icon: PetSpeciesIcon;
  readonly label: string;
  readonly shortLabel: string;
  readonly labelRu: string;
  readonly labelEn: string;
}

function knownSpecies(id: string): PetSpeciesId {
  return species.find((entry) => entry.id === id)?.id ?? 'other';
}

/** `language` is any form of a language; without one it is the current language. */
export function getPetSpeciesLabel(id: string, language?: Language): string {
  return tCore(`avatars.petSpecies.${knownSpecies(id)}.label`, { ns: 'safety', lng: language });
}

export function getPetSpeciesShortLabel(id: string, language?: Language): string {
  return tCore(`avatars.petSpecies.${knownSpecies(id)}.short`, { ns: 'safety', lng: language });
}

export function getLocalizedPetSpeciesOptions(language?: Language): PetSpeciesOption[] {
  return species.map(({ id, icon }) => ({
    id,
    icon,
    get label() {
      return getPetSpeciesLabel(id, language);
    },
    get shortLabel() {
      return getPetSpeciesShortLabel(id, language);
    },
    get labelRu() {
      return getPetSpeciesLabel(id, 'ru');
    },
    get labelEn() {
      return getPetSpeciesLabel(id, 'en');
    },
  }));
}

/**
 * For code outside components. A component asks for the options of its locale: one that reads this list is not drawn
 * anew when the language changes.
 */
export const PET_SPECIES_OPTIONS: readonly PetSpeciesOption[] = getLocalizedPetSpeciesOptions();

/** `\b` knows only Latin letters, so the letters of a word are named here: Russian, Kazakh, Latin, and digits. */
const LETTER = '[а-яёәғқңөұүһіa-z0-9]';
const word = (text: string) => `(?<!${LETTER})${text}(?!${LETTER})`;

/**
 * Word stems by species, tried from the top: a sheepdog is a dog before "шотландск" makes it a cat. A line holds the
 * stems of one language: Russian, Belarusian, Kazakh, English, and at the end breeds and names.
 */
const speciesStems: readonly (readonly [PetSpeciesIcon, readonly string[]])[] = [
  [
    'fam-pet-dog',
    [
      'собак|пёс|пес|щен',
      'сабак|шчанюк',
      `күшік|${word('ит')}`,
      'dog|puppy|canine',
      'ретривер|лабрадор|корги|шпиц|овчарк|такса|пудел|бигл|хаски|мопс|чихуа|шнауцер|терьер|бульдог',
    ],
  ],
  [
    'fam-pet-cat',
    [
      'кот|кошк|котик|кис',
      'коцік',
      'мысық|марғау',
      'cat|kitty|feline',
      'барсик|barsik|британск|шотландск|сфинкс|мейн-кун|сиамск',
    ],
  ],
  [
    'fam-pet-bird',
    [
      `птиц|попугай|канарейк|корелл|${word('ара')}|волнист`,
      'птушк|папугай',
      `тотықұс|${word('құс')}`,
      'bird|parrot|budgie|canary',
    ],
  ],
  ['fam-pet-turtle', ['черепах', 'чарапах', 'тасбақа', 'turtle|tortoise']],
  ['fam-pet-fish', ['рыб|аквариум|золотая|гуппи|петушок', 'балық', 'fish|goldfish|betta']],
  ['fam-pet-hamster', ['хомяк|джунгар|сирийск', 'хамяк', 'атжалман', 'hamster']],
  ['fam-pet-rabbit', ['кролик|зайц', `трусік|${word('трус')}`, 'қоян', 'rabbit|bunny']],
  ['fam-pet-guinea-pig', ['свинк', 'свінк', 'теңіз\\s+шошқа', 'guinea']],
  ['fam-pet-rat', ['крыс|мыш', 'пацук', 'егеуқұйрық|тышқан', 'rat|mouse']],
  ['fam-pet-ferret', ['хорёк|хорек|фретк', word('тхор'), 'күзен', 'ferret']],
  [
    'fam-pet-lizard',
    ['ящериц|геккон|игуан|агам|хамелеон|рептил', 'яшчарк', 'кесіртке', 'lizard|gecko|iguana|reptile'],
  ],
];

const speciesPatterns = speciesStems.map(([icon, stems]) => ({ icon, pattern: new RegExp(stems.join('|')) }));

/** The species that a text names in any of the four languages, or null. */
export function classifySpeciesText(text: string | null | undefined): PetSpeciesIcon | null {
  const lowered = folded(text);
  return speciesPatterns.find(({ pattern }) => pattern.test(lowered))?.icon ?? null;
}

/** Species texts that say no more than "a pet". */
const genericWords = new Set(
  [
    'питомец|другой питомец|другой',
    'pet|other pet|other',
    'гадаванец|іншы гадаванец|іншы',
    'үй жануары|басқа үй жануары|басқа',
  ].flatMap((words) => words.split('|')),
);

interface PetDescription {
  name?: string;
  petMeta?: { species?: string; breed?: string };
}

/**
 * The species icon of a pet.
 *  1. What the species text names.
 *  2. A species that is not known keeps the general icon, whatever the pet's name suggests.
 *  3. Without a species, or with a word that only says "pet": what breed and name suggest.
 */
export function resolvePetSpeciesIcon(member?: PetDescription | null): PetSpeciesIcon {
  const { species: speciesText, breed } = member?.petMeta ?? {};
  const named = classifySpeciesText(speciesText);
  if (named) return named;
  const said = folded(speciesText);
  if (said && !genericWords.has(said)) return 'fam-pet';
  return classifySpeciesText(`${trimmed(breed)} ${trimmed(member?.name)}`) ?? 'fam-pet';
}
