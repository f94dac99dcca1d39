import { addDays, formatShortDateLocalized } from '@/core/dates';
import type { LocaleCode } from '@/core/languages';
import { cabinetText, formatAmount, stockUnitLabel } from '../cabinetText';
import type { MedicineFacts } from '../medicineFacts';

export interface SupplyForecast {
  /** How long the stock lasts. */
  value: string;
  tone: 'error' | 'warning' | 'normal';
  /** Until when, at which use; or that more is needed. */
  note: string | null;
}

const FEW_DAYS = 7;

export function supplyForecast(
  { medicine, stock, forecast, consumers }: MedicineFacts,
  today: string,
  locale: LocaleCode,
): SupplyForecast {
  const { remainingUnits, daysLeft, isLow, totalDaily } = stock;
  const isEmpty = remainingUnits <= 0;
  const runsOutSoon = isLow || (daysLeft !== null && daysLeft <= FEW_DAYS);
  const tone = isEmpty ? 'error' : runsOutSoon ? 'warning' : 'normal';
  if (!forecast) {
    const key = consumers.length > 0 ? 'detail.forecastPrn' : 'detail.forecastNoConsumption';
    return { value: cabinetText(key, locale), tone, note: null };
  }
  if (isEmpty) {
    return {
      value: cabinetText('forecast.outOfStock', locale),
      tone,
      note: cabinetText('detail.needReplenish', locale),
    };
  }
  const { exactDays, endDateOffsetDays } = forecast;
  return {
    value:
      exactDays < 1
        ? cabinetText('forecast.lessThanOneDay', locale)
        : cabinetText('forecast.approxDays', locale, { days: formatAmount(exactDays, locale) }),
    tone,
    note: cabinetText('detail.forecastUntil', locale, {
      date: formatShortDateLocalized(addDays(today, endDateOffsetDays), locale),
      rate: formatAmount(totalDaily, locale),
      unit: stockUnitLabel(medicine, locale),
    }),
  };
}
