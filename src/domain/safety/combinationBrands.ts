import { inEitherSpelling, WORD_END, WORD_START } from './matching';
import type { SubstanceId } from './substances';

export interface CombinationBrand {
  pattern: RegExp;
  substanceIds: readonly SubstanceId[];
}

/** Brands that name several substances at once. The texts are normalised. */
export const COMBINATION_BRAND_PATTERNS: readonly CombinationBrand[] = [
  {
    pattern: wordFrom(
      'терафлю|theraflu|фервекс|колдрекс|ринза|ринзасип|анвимакс|максиколд|антигриппин|гриппофлю|колдакт',
    ),
    substanceIds: ['paracetamol', 'phenylephrine'],
  },
  // "next" is a common beginning of English words.
  {
    pattern: wordFrom('ибуклин|брустан|некст|next(?![a-z0-9_])'),
    substanceIds: ['ibuprofen', 'paracetamol'],
  },
  { pattern: wordFrom('цитрамон|аскофен'), substanceIds: ['aspirin', 'paracetamol', 'caffeine'] },
  { pattern: wordFrom('пенталгин'), substanceIds: ['paracetamol', 'naproxen', 'caffeine'] },
  { pattern: wordFrom('панангин|аспаркам'), substanceIds: ['potassium', 'magnesium'] },
  { pattern: wordFrom('кальций[-\\s]*[дd]3|натекаль|кальцемин'), substanceIds: ['calcium', 'vitamin_d'] },
  {
    pattern: wordFrom('амоксиклав|аугментин|флемоклав|экоклав'),
    substanceIds: ['amoxicillin', 'clavulanic_acid'],
  },
  { pattern: wordFrom('нолипрел|ко-перинева'), substanceIds: ['perindopril', 'indapamide'] },
  // A letter behind the name tells these from the brands of one substance.
  { pattern: word('лозап\\s*плюс|лориста\\s*н|гизаар'), substanceIds: ['losartan', 'hydrochlorothiazide'] },
  { pattern: word('энап\\s*(?:н|h|нл)'), substanceIds: ['enalapril', 'hydrochlorothiazide'] },
];

function wordFrom(names: string): RegExp {
  return new RegExp(`${WORD_START}(?:${inEitherSpelling(names)})`, 'u');
}

function word(names: string): RegExp {
  return new RegExp(`${WORD_START}(?:${inEitherSpelling(names)})${WORD_END}`, 'u');
}
