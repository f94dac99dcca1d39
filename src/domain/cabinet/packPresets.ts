import { tCore } from '@/core/texts';
import type { PackCyclePreset, ScheduleKind } from '../records/enumerations';

/** How a medicine's packs are used up: active units, then inactive ones or a pause, then the next pack. */
export interface PackCycle {
  readonly activeUnitsPerPack: number | null;
  readonly placeboUnitsPerPack: number | null;
  readonly pauseDaysAfterPack: number | null;
}

/** The texts are in the current language whenever they are read, whatever their names say. */
export interface PackCyclePresetEntry extends PackCycle {
  readonly preset: PackCyclePreset;
  readonly defaultPackSize: number;
  readonly scheduleKind: Extract<ScheduleKind, 'DAILY' | 'COURSE'>;
  readonly shortLabelRu: string;
  readonly titleRu: string;
  readonly descriptionRu: string;
}

export interface PackMedicineRecognition extends PackCycle {
  preset: PackCyclePreset;
  packSize: number;
  /** In the current language. */
  reasonRu: string;
}

type CycleFigures = readonly [active: number, placebo: number, pauseDays: number];

function presetEntry(
  preset: PackCyclePreset,
  defaultPackSize: number,
  cycle: CycleFigures | null,
  scheduleKind: PackCyclePresetEntry['scheduleKind'] = 'DAILY',
): PackCyclePresetEntry {
  return {
    preset,
    defaultPackSize,
    ...packCycle(cycle),
    scheduleKind,
    get shortLabelRu() {
      return tCore(`packs.presets.${preset}.short`);
    },
    get titleRu() {
      return tCore(`packs.presets.${preset}.title`);
    },
    get descriptionRu() {
      return tCore(`packs.presets.${preset}.description`);
    },
  };
}

function packCycle(figures: CycleFigures | null): PackCycle {
  const [activeUnitsPerPack, placeboUnitsPerPack, pauseDaysAfterPack] = figures ?? [null, null, null];
  return { activeUnitsPerPack, placeboUnitsPerPack, pauseDaysAfterPack };
}

export const PACK_CYCLE_PRESETS: Readonly<Record<PackCyclePreset, PackCyclePresetEntry>> = {
  NONE: presetEntry('NONE', 28, null),
  CONTINUOUS_28_24_4: presetEntry('CONTINUOUS_28_24_4', 28, [24, 4, 0]),
  CYCLE_21_7: presetEntry('CYCLE_21_7', 21, [21, 0, 7], 'COURSE'),
  CONTINUOUS_28_26_2: presetEntry('CONTINUOUS_28_26_2', 28, [26, 2, 0]),
  CUSTOM_PACK_COURSE: presetEntry('CUSTOM_PACK_COURSE', 30, null),
};

interface BrandRule {
  /** Each is a pattern that a word of the text begins with. */
  readonly brands: readonly string[];
  readonly preset: PackCyclePreset;
  /** Where the brand's pack differs from its preset's. */
  readonly cycle?: CycleFigures;
  readonly reason: 'blister24_4' | 'blister26_2' | 'blister21_7_plus' | 'blister21_7' | 'customContraceptive';
}

/** The first rule that fires decides, so the longer brand names stand before those they begin with. */
const BRAND_RULES: readonly BrandRule[] = [
  {
    brands: [String.raw`ярина\s*плюс`],
    preset: 'CONTINUOUS_28_24_4',
    cycle: [21, 7, 0],
    reason: 'blister21_7_plus',
  },
  {
    brands: [
      'джес',
      String.raw`yaz\b`,
      'димиа',
      'dimia',
      String.raw`модэлль\s*тренд`,
      'делсия',
      String.raw`видора\s*микро`,
      'эстеретта',
      'зоэли',
    ],
    preset: 'CONTINUOUS_28_24_4',
    reason: 'blister24_4',
  },
  { brands: ['клайра', 'qlaira'], preset: 'CONTINUOUS_28_26_2', reason: 'blister26_2' },
  {
    brands: [
      'ярина',
      'yasmin',
      'линдинет',
      'новинет',
      'регулон',
      'логест',
      'белара',
      'мидиана',
      'жанин',
      'силует',
      'марвелон',
      'мерсилон',
      'ригевидон',
      'три-регол',
      'диане-?35',
      'хлоя',
    ],
    preset: 'CYCLE_21_7',
    reason: 'blister21_7',
  },
  {
    brands: [
      'новаринг',
      'nuvaring',
      // Short enough to begin other words.
      String.raw`евра(?![\p{L}\p{N}])`,
      String.raw`evra\b`,
      'чарозетта',
      'лактинет',
      'дезогестрел',
      'дроспиренон',
    ],
    preset: 'CUSTOM_PACK_COURSE',
    reason: 'customContraceptive',
  },
];

const BRAND_PATTERNS = BRAND_RULES.map(
  ({ brands }) => new RegExp(String.raw`(?<![\p{L}\p{N}])(?:${brands.join('|')})`, 'iu'),
);

/** Recognises the common cyclic hormonal contraceptives by brand or ingredient. */
export function detectKnownPackMedicinePreset({
  name,
  inn,
  composition,
}: {
  name?: string | null;
  inn?: string | null;
  composition?: string | null;
}): PackMedicineRecognition | null {
  const text = [name, inn, composition]
    .map((part) => part ?? '')
    .join(' ')
    .toLowerCase()
    .replaceAll('ё', 'е');
  const rule = BRAND_RULES[BRAND_PATTERNS.findIndex((pattern) => pattern.test(text))];
  if (!rule) return null;
  const { preset, cycle, reason } = rule;
  const { defaultPackSize, activeUnitsPerPack, placeboUnitsPerPack, pauseDaysAfterPack } =
    PACK_CYCLE_PRESETS[preset];
  return {
    preset,
    packSize: defaultPackSize,
    ...(cycle ? packCycle(cycle) : { activeUnitsPerPack, placeboUnitsPerPack, pauseDaysAfterPack }),
    reasonRu: tCore(`packs.reasons.${reason}`),
  };
}
