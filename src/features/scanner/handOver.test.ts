import { expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { parseMedicineBarcode } from '@/domain/cabinet/codes';
import { isSpotOn } from '@/domain/cabinet/spotOn';
import { OFFLINE_CATALOG_FORM_BY_LETTER } from './catalogue/catalogueRow';
import { OFFLINE_MEDICINE_CATALOG } from './catalogue/offlineCatalogue';
import { handOverParams } from './handOver';
import { prefillFromCode, prefillFromMedicine } from './scanPrefill';

const code = parseMedicineBarcode('(01)04602233004192(17)270331(10)AB12');

it('hands over what was found, with the code that was read', () => {
  const prefill = prefillFromMedicine({
    tradeName: '',
    displayName: ' Nurofen 200 mg ',
    dosageText: '200 mg',
    inn: ' ibuprofen ',
    formType: 'LOZENGE',
    packSize: 20,
  });
  expect(handOverParams(prefill, code, false)).toEqual({
    prefillName: 'Nurofen 200 mg',
    prefillDosage: '200 mg',
    prefillComposition: 'ibuprofen',
    prefillInn: 'ibuprofen',
    prefillManufacturer: '',
    prefillPhotoUrl: '',
    prefillGtin: '04602233004192',
    prefillExpiry: '2027-03-31',
    prefillBatch: 'AB12',
    prefillForm: 'LOZENGE',
    prefillPackSize: '20',
  });
});

it.each([
  ['nothing but the code', prefillFromCode(code)],
  ['no form and no pack size', prefillFromMedicine({ tradeName: 'Nurofen', packSize: 0 })],
])('guesses for a new medicine, and leaves a stored one as it is: %s', (_, prefill) => {
  expect(handOverParams(prefill, null, false)).toMatchObject({
    prefillForm: 'TABLET',
    prefillPackSize: '30',
  });
  expect(handOverParams(prefill, null, true)).toMatchObject({ prefillForm: '', prefillPackSize: '' });
});

it('writes the size of a tube as it is typed here', () => {
  syncI18nLocale('ru');
  expect(handOverParams({ packSize: 7.5 }, null, false).prefillPackSize).toBe('7,5');
  syncI18nLocale('en');
});

it('does not take a tube for a single dose', () => {
  const packSizeOf = (formType: string, packSize: number) =>
    prefillFromMedicine({ tradeName: 'A', formType, packSize }).packSize;
  expect(packSizeOf('OINTMENT', 1)).toBeUndefined();
  expect(packSizeOf('INHALER', 200)).toBe(200);
  expect(packSizeOf('CAPSULE', 1)).toBe(1);
});

it('knows each spot-on of the catalogue by what is handed over, and takes no other drops for one', () => {
  const spotOns = OFFLINE_MEDICINE_CATALOG.filter(([name, , letter, strength]) =>
    isSpotOn(OFFLINE_CATALOG_FORM_BY_LETTER[letter], name, strength),
  );
  expect(spotOns.map(([name]) => name)).toEqual([
    'Бравекто Спот Он',
    'Фронтлайн Комбо',
    'Адвантикс',
    'Адвантейдж',
    'Адвокат',
    'Стронгхолд',
    'Бравекто Плюс',
  ]);
});
