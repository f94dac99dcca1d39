import { describe, expect, it } from 'vitest';
import { searchOfflineMedicines } from './searchOfflineMedicines';

const find = (query: string, limit?: number) =>
  searchOfflineMedicines(query, limit).map(({ tradeName, confidence }) => [tradeName, confidence]);

describe('searchOfflineMedicines', () => {
  it.each([
    [
      'нурофен',
      [
        ['Нурофен', 0.96],
        ['Нурофен Экспресс', 0.96],
        ['Нурофен для детей', 0.96],
      ],
    ],
    // Substances in any order; a hyphen in the name is no blank; no transliteration.
    [
      ' НО  шпа ',
      [
        ['Но-шпа', 0.88],
        ['Но-шпа Форте', 0.88],
      ],
    ],
    ['зелёный', [['Бриллиантовый зеленый', 0.88]]],
    ['ibuprofen', []],
    // With the keyboard's letters, where the name has Latin ones.
    ['витамин д3', [['Витамин D3', 0.96]]],
    ['курантил н', [['Курантил N 75', 0.88]]],
    [' Н ', []],
    ['   ', []],
  ])('finds by %s', (query, expected) => {
    expect(find(query)).toEqual(expected);
  });

  it('ranks the name itself, names that begin with it, then its brands', () => {
    expect(find('Ибупрофен').slice(0, 6)).toEqual([
      ['Ибупрофен', 0.96],
      ['Ибупрофен + Парацетамол', 0.88],
      ['МИГ 400', 0.88],
      ['Нурофен', 0.88],
      ['Нурофен для детей', 0.88],
      ['Нурофен Экспресс', 0.88],
    ]);
    expect(find('кофеин парацетамол').flat()).toEqual(expect.arrayContaining(['Пенталгин', 'Цитрамон П']));
    expect(find('b6').flat()).toContain('Магне B6');
    // Within a word.
    expect(find('профен', 1)[0]?.[1]).toBe(0.78);
  });

  it('gives as many as asked for, at least one', () => {
    expect(find('ин')).toHaveLength(8);
    expect(find('ин', 30)).toHaveLength(30);
    expect(find('ин', -3)).toHaveLength(1);
  });

  it('hands medicines over as the server does', () => {
    expect(searchOfflineMedicines('Ибупрофен')[3]).toEqual({
      id: 'offline_3_Нурофен',
      source: 'offline_top1000',
      tradeName: 'Нурофен',
      displayName: 'Нурофен 200 мг',
      inn: 'Ибупрофен',
      composition: 'Ибупрофен',
      formType: 'TABLET',
      formDescription: '',
      dosageText: '200 мг',
      packSize: 20,
      manufacturer: '',
      confidence: 0.88,
    });
    const [chaga] = searchOfflineMedicines('чага');
    expect(chaga).toMatchObject({ displayName: 'Чага', inn: '', dosageText: '' });
    expect(chaga).not.toHaveProperty('composition');
  });
});
