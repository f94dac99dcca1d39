/*
 * Finds the maker of a phone by its reported name and gives the steps with which a user lets the
 * app run in the background. resolveOemGuidance starts from the manufacturer and returns the steps
 * in Russian and English; getLocalizedOemGuidance turns such guidance into one text for one
 * language. Both share the table of makers and take the steps from the translated texts by the
 * maker's id.
 */
import { appLanguageToLocale } from '@/core/languages';
import { getActiveLocale, tCore } from '@/core/texts';
import type { OemGuidance, OemId } from './types';

interface PhoneMaker {
  oemId: OemId;
  /** Parts of the names under which its phones report themselves. */
  names: readonly string[];
  /**
   * Also searched by findMaker when guidance comes without an id, so in lower case it has to
   * contain one of this maker's names and none of an earlier maker's.
   */
  brandLabel: string;
  hasAutoStartPage: boolean;
}

/** The makers whose phones stop apps in the background, unless a setting of their own is changed. */
const PHONE_MAKERS: readonly PhoneMaker[] = [
  {
    oemId: 'xiaomi',
    names: ['xiaomi', 'redmi', 'poco'],
    brandLabel: 'Xiaomi / Redmi / POCO (HyperOS / MIUI)',
    hasAutoStartPage: true,
  },
  { oemId: 'samsung', names: ['samsung'], brandLabel: 'Samsung (One UI)', hasAutoStartPage: false },
  {
    oemId: 'huawei',
    names: ['huawei', 'honor'],
    brandLabel: 'Huawei / Honor (MagicOS / EMUI)',
    hasAutoStartPage: true,
  },
  {
    oemId: 'oppo',
    names: ['oppo', 'realme', 'oneplus'],
    brandLabel: 'OPPO / Realme / OnePlus (ColorOS / OxygenOS)',
    hasAutoStartPage: true,
  },
  { oemId: 'vivo', names: ['vivo'], brandLabel: 'vivo (FuntouchOS / OriginOS)', hasAutoStartPage: true },
];

export interface LocalizedOemGuidance {
  /**
   * Absent when the guidance had no id and its brand label matches no known maker.
   */
  oemId?: OemId;
  brandLabel: string;
  steps: string;
  supportsQuickIntent: boolean;
}

export function resolveOemGuidance(manufacturer: string): OemGuidance | null {
  const maker = findMaker(manufacturer);
  if (!maker) return null;
  const { oemId, brandLabel, hasAutoStartPage } = maker;
  return {
    oemId,
    brandLabel,
    stepsRu: stepsOf(oemId, 'ru'),
    stepsEn: stepsOf(oemId, 'en'),
    supportsQuickIntent: hasAutoStartPage,
  };
}

/** Guidance that lacks its maker's id is known by the maker's name, or else has only the texts it holds. */
export function getLocalizedOemGuidance(
  guidance: Omit<OemGuidance, 'oemId'> & { oemId?: OemId },
  language?: string | null,
): LocalizedOemGuidance {
  const { brandLabel, supportsQuickIntent, stepsRu, stepsEn } = guidance;
  const locale = language ? appLanguageToLocale(language) : getActiveLocale();
  const oemId = guidance.oemId ?? findMaker(brandLabel)?.oemId;
  // A known maker's steps are looked up afresh, so they exist in more languages than the two
  // stored texts, which are ignored here.
  if (oemId) return { oemId, brandLabel, steps: stepsOf(oemId, locale), supportsQuickIntent };
  return { brandLabel, steps: locale === 'ru' ? stepsRu : stepsEn, supportsQuickIntent };
}

function findMaker(name: string): PhoneMaker | undefined {
  const reported = name.toLowerCase();
  // A name may stand anywhere in the text, and the first maker in the table wins: "Redmi" finds
  // xiaomi. An empty text contains no name and finds nobody.
  return PHONE_MAKERS.find((maker) => maker.names.some((known) => reported.includes(known)));
}

function stepsOf(oemId: OemId, language: string): string {
  return tCore(`permissions.oem.${oemId}`, { ns: 'safety', lng: language });
}
