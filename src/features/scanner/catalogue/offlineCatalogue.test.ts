import { expect, test } from 'vitest';
import { extractActiveSubstances } from '@/domain/safety/activeSubstances';
import { evaluateMemberActiveCoursesSafety } from '@/domain/safety/evaluation';
import { aCourse, aMember } from '../../../../tests/fixtures/smallFamily';
import { OFFLINE_MEDICINE_CATALOG } from './offlineCatalogue';
import { normalizeCatalogText } from './searchOfflineMedicines';

test('the catalogue is made up as its readers rely on', () => {
  const names = OFFLINE_MEDICINE_CATALOG.map(([name]) => name);
  const letters = OFFLINE_MEDICINE_CATALOG.map(([, , letter]) => letter);
  const packSizes = OFFLINE_MEDICINE_CATALOG.map(([, , , , packSize]) => packSize);

  expect(new Set(names.map(normalizeCatalogText)).size).toBe(1000);
  expect(names.every((name) => name === name.trim() && name)).toBeTruthy();
  expect(Math.max(...names.map(({ length }) => length))).toBe(40);
  expect(
    Object.fromEntries([...'TCDOVPSWGILRU'].map((L) => [L, letters.filter((l) => l === L).length])),
  ).toEqual({ T: 733, C: 138, D: 31, O: 31, V: 17, P: 13, S: 12, W: 8, G: 6, I: 4, L: 3, R: 3, U: 1 });
  expect(packSizes.every(Number.isInteger)).toBe(true);
  expect([Math.min(...packSizes), Math.max(...packSizes)]).toEqual([1, 200]);
  expect(packSizes.slice(268).filter((packSize) => packSize === 100).length).toBeGreaterThan(732 / 2);
  expect(OFFLINE_MEDICINE_CATALOG.filter(([, inn]) => !inn)).toHaveLength(27);
  expect(OFFLINE_MEDICINE_CATALOG.filter(([, , , dosageText]) => !dosageText)).toHaveLength(72);

  expect(OFFLINE_MEDICINE_CATALOG[0]).toEqual(['Нурофен', 'Ибупрофен', 'T', '200 мг', 20]);
  expect(names.indexOf('Бравекто')).toBe(249);
  expect(OFFLINE_MEDICINE_CATALOG).toEqual(
    expect.arrayContaining([
      ['Пенталгин', 'Парацетамол + Напроксен + Кофеин + Дротаверин', 'T', '325 мг', 24],
      ['Нурофен для детей', 'Ибупрофен', 'S', '100 мг/5 мл', 100],
      ['Бравекто', 'Флураланер', 'T', 'для собак', 1],
      ['Чага', '', 'T', '', 100],
    ]),
  );
});

test('the safety check learns from the substances whatever it would learn from the name', () => {
  const idsOf = (name: string, inn: string) =>
    extractActiveSubstances({ name, inn }).map(({ canonicalId }) => canonicalId);
  const onlyInName = OFFLINE_MEDICINE_CATALOG.flatMap(([name, inn]) => {
    const fromInn = idsOf('', inn);
    const missing = idsOf(name, inn).filter((id) => !fromInn.includes(id));
    return missing.length > 0 ? [[name, ...missing]] : [];
  });
  expect(onlyInName).toEqual([
    // It knows these by their brands alone.
    ['Фосфалюгель', 'antacid'],
    ['Ренни', 'antacid'],
    // And takes every cold remedy for one with phenylephrine.
    ['Фервекс', 'phenylephrine'],
    ['Антигриппин', 'phenylephrine'],
    ['Гевискон', 'antacid'],
    ['Гастал', 'antacid'],
    ['Фильтрум-СТИ', 'sorbent'],
    ['Лактофильтрум', 'sorbent'],
  ]);

  const unknownMinerals = OFFLINE_MEDICINE_CATALOG.flatMap(([, inn]) => idsOf('', inn)).filter((id) =>
    /^raw:(?:кали|кальци|магни)[йя]|^raw:(?:цинк|желез)/.test(id),
  );
  expect([...new Set(unknownMinerals)].sort()).toEqual([
    // Iodine, a remedy for veins, what buffers a stomach, and an ointment: no sources of minerals.
    'raw:калия йодид',
    'raw:кальция добезилат',
    'raw:магния гидроксид',
    'raw:магния карбонат',
    'raw:цинка оксид',
  ]);
});

test('an allergy to any of them is found, also where more than the name was written', () => {
  const missed = OFFLINE_MEDICINE_CATALOG.filter(([name]) => {
    const member = aMember({ allergies: [`аллергия на ${name} (сыпь)`] });
    return evaluateMemberActiveCoursesSafety(member, [aCourse({ name })], []).length === 0;
  });
  expect(missed.map(([name]) => name)).toEqual([]);
});

test.each(['Элевит Пронаталь', 'Витрум', 'Витрум Пренатал форте', 'Центрум', 'Супрадин', 'Алфавит'])(
  'the safety check knows of the vitamin D in %s',
  (name) => {
    const [, inn] = OFFLINE_MEDICINE_CATALOG.find(([tradeName]) => tradeName === name) ?? [];
    expect(extractActiveSubstances({ name, inn }).map(({ canonicalId }) => canonicalId)).toContain(
      'vitamin_d',
    );
  },
);
