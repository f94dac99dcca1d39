import { appLanguageToLocale, type LocaleCode } from '@/core/languages';
import { formatNumberLocalized } from '@/core/numbers';
import type { TextKey } from '@/core/textKeys';
import { getActiveLocale, type TextOptions, tCore } from '@/core/texts';
import type { DosageUnit, SkipReason } from '@/domain/records/enumerations';
import { formatDoseLabel } from '@/domain/records/labels';

/*
 * The texts of a report, which is written in one language whatever the app speaks meanwhile. A language comes in any of
 * its forms; without one, the current language holds.
 */

type Language = string | null | undefined;

/** Stands for the reason of a missed intake for which none was given. */
export const NO_REASON = 'UNSPECIFIED';
export type SkipReasonKey = SkipReason | typeof NO_REASON;

export function resolveReportLocale(language?: Language): LocaleCode {
  return appLanguageToLocale(language, getActiveLocale());
}

export function tReport(
  key: TextKey<'report'>,
  language?: Language,
  values?: Omit<TextOptions<'report'>, 'ns' | 'lng'>,
): string {
  return tCore(key, { ...values, ns: 'report', lng: resolveReportLocale(language) });
}

export function tCommon(key: TextKey, language?: Language): string {
  return tCore(key, { lng: resolveReportLocale(language) });
}

/** "0.5 mg" or "0,5 мг". */
export function formatDoseLocalized(amount: number, unit: DosageUnit, language?: Language): string {
  return formatDoseLabel(amount, unit, resolveReportLocale(language));
}

/** "0.5 MG", which reads the same in every language. */
export function formatDoseCode(amount: number, unit: DosageUnit): string {
  return `${amount} ${unit}`;
}

export function getSkipReasonLocalized(reason: SkipReasonKey, language?: Language): string {
  return reason === NO_REASON
    ? tReport('doctor.skipReasonUnspecified', language)
    : tCommon(`labels.skipReasons.${reason}`, language);
}

/** Stands in every form of the report: the app is no medical device. */
export function getNonSamdDisclaimer(language?: Language): string {
  return tReport('doctor.disclaimer', language);
}

export const NON_SAMD_DISCLAIMER_RU = getNonSamdDisclaimer('ru');

/** Writes a difference: "+12", "-7" or "0". */
export function withPlus(difference: number, text = `${difference}`): string {
  return difference > 0 ? `+${text}` : text;
}

/** "4.25 kg". */
export function formatWeight(weightKg: number, decimals: number, language?: Language): string {
  return `${formatNumberLocalized(weightKg, decimals, language)} ${tReport('doctor.weight.kgUnit', language)}`;
}

/** " (+0.4 kg)", to follow a weight; nothing where there is no other weight to compare with. */
export function formatWeightChange(deltaKg: number | null, language?: Language): string {
  return deltaKg === null ? '' : ` (${withPlus(deltaKg, formatWeight(deltaKg, 2, language))})`;
}
