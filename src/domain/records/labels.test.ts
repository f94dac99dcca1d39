import { beforeEach, expect, it, test } from 'vitest';
import { SUPPORTED_LOCALE_CODES } from '@/core/languages';
import { syncI18nLocale } from '@/core/texts';
import type { DosageUnit } from './enumerations';
import {
  CARE_EVENT_LABELS,
  COURSE_STATUS_LABELS,
  FORM_LABELS,
  formatCareRepeatLabel,
  formatDoseAmount,
  formatDoseAmountRu,
  formatDoseLabel,
  getFormLabel,
  getRoleLabel,
  getUnitLabel,
  MEAL_LABELS,
  ROLE_LABELS,
  SKIP_REASON_LABELS,
  STORAGE_LABELS,
  UNIT_LABELS,
} from './labels';

beforeEach(() => {
  syncI18nLocale('en');
});

test('every value has a name of its own in every language', () => {
  const maps = [
    FORM_LABELS,
    UNIT_LABELS,
    MEAL_LABELS,
    ROLE_LABELS,
    STORAGE_LABELS,
    SKIP_REASON_LABELS,
    COURSE_STATUS_LABELS,
    CARE_EVENT_LABELS,
  ];
  for (const locale of SUPPORTED_LOCALE_CODES) {
    syncI18nLocale(locale);
    for (const labels of maps) {
      const texts = Object.values(labels);
      expect(new Set(texts).size).toBe(texts.length);
      expect(texts.filter((text) => !text || text.startsWith('labels.'))).toEqual([]);
    }
  }
});

it('names a value in the current language, or in the one that is asked for', () => {
  expect(FORM_LABELS.TABLET).toBe('Tablets');
  expect(getRoleLabel('HELPER')).toBe('Caregiver');
  expect(getUnitLabel('ML', 'RU')).toBe('мл');
  syncI18nLocale('ru');
  expect(FORM_LABELS.TABLET).toBe('Таблетки');
  expect(getFormLabel('TABLET', 'en-GB')).toBe('Tablets');
  expect(getFormLabel('TABLET', null)).toBe('Таблетки');
});

test.each([
  [undefined, 'One-time'],
  [null, 'One-time'],
  [0, 'One-time'],
  [-7, 'One-time'],
  [1, 'Daily'],
  [2, 'Every other day'],
  [3, 'Every 3 days'],
  [30, 'Monthly'],
  [31, 'Every 31 days'],
  [365, 'Yearly'],
])('%s days: %s', (days, text) => {
  expect(formatCareRepeatLabel(days)).toBe(text);
});

it('writes doses with at most three decimals', () => {
  expect(formatDoseAmount(1.23456)).toBe('1.235');
  expect(formatDoseAmount(1.23456, 'RU')).toBe('1,235');
  expect(formatDoseLabel(0.5, 'TABLET')).toBe('0.5 tab.');
  expect(formatDoseLabel(1, 'ML', 'ru')).toBe('1 мл');
  syncI18nLocale('be');
  expect(formatDoseAmountRu(2.5)).toBe('2,5');
});

it('writes a unit that it does not know as it stands', () => {
  const unit: string = 'PUFF';
  expect(formatDoseLabel(2, unit as DosageUnit)).toBe('2 PUFF');
});
