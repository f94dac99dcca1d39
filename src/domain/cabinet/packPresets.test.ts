/*
 * Checks which preset, pack figures and reason text a medicine's name or composition leads to. The
 * last test switches the language, so a hook puts English back after each one.
 */
import { afterEach, expect, test } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { detectKnownPackMedicinePreset, PACK_CYCLE_PRESETS } from './packPresets';

afterEach(() => void syncI18nLocale('en'));

// The figures are pack size, active units, placebo units and pause days. "Ярина Плюс" shares a
// preset with "Yaz" but brings its own 21 and 7 in place of 24 and 4.
test.each([
  ['Ярина Плюс', 'CONTINUOUS_28_24_4', [28, 21, 7, 0]],
  ['яринаплюс', 'CONTINUOUS_28_24_4', [28, 21, 7, 0]],
  ['ЯРИНА', 'CYCLE_21_7', [21, 21, 0, 7]],
  ['Yaz', 'CONTINUOUS_28_24_4', [28, 24, 4, 0]],
  ['таблетки «Джес», 28 шт.', 'CONTINUOUS_28_24_4', [28, 24, 4, 0]],
  ['джессика', 'CONTINUOUS_28_24_4', [28, 24, 4, 0]],
  ['Qlaira', 'CONTINUOUS_28_26_2', [28, 26, 2, 0]],
  ['Диане-35', 'CYCLE_21_7', [21, 21, 0, 7]],
  ['Диане35', 'CYCLE_21_7', [21, 21, 0, 7]],
  ['Евра пластырь', 'CUSTOM_PACK_COURSE', [30, null, null, null]],
])('"%s" is taken as %s', (name, preset, figures) => {
  const found = detectKnownPackMedicinePreset({ name });
  expect(found?.preset).toBe(preset);
  expect([
    found?.packSize,
    found?.activeUnitsPerPack,
    found?.placeboUnitsPerPack,
    found?.pauseDaysAfterPack,
  ]).toEqual(figures);
});

// A brand must start a word, which rules out "поджесть". "yaz" must also end one, and digits and
// underscores count as part of the word.
test.each(['', '  ', 'yazoo', 'yaz2', 'yaz_', 'поджесть', 'евразия', 'Парацетамол'])(
  '"%s" is no such medicine',
  (name) => {
    expect(detectKnownPackMedicinePreset({ name })).toBeNull();
  },
);

test('an ingredient counts like a brand, and the texts follow the language', () => {
  const composition = 'Дроспиренон 3 мг';
  expect(detectKnownPackMedicinePreset({ name: 'Новое', composition })?.preset).toBe('CUSTOM_PACK_COURSE');
  const read = () => [
    PACK_CYCLE_PRESETS.CYCLE_21_7.titleRu,
    detectKnownPackMedicinePreset({ composition })?.reasonRu,
  ];
  const english = read();
  syncI18nLocale('ru');
  const russian = read();
  // Getters look the title up at each read, so the same entry must give another text now.
  expect(russian.every((text, n) => text && text !== english[n])).toBe(true);
});
