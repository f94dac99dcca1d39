import { expect, it, test } from 'vitest';
import { extractFamilyInviteToken, parseGs1Date, parseMedicineBarcode } from './codes';

const GS = '\u001d';
const GTIN = '04601234567890';

test.each([
  ['EAN-13', ' 4601234567890 ', 'EAN_13', '04601234567890'],
  ['EAN-8', '46012345', 'EAN_8', '46012345'],
  ['EAN-13 with its symbology', ']C14601234567890', 'EAN_13', '04601234567890'],
  ['twelve digits', '460123456789', 'UNKNOWN', null],
  ['fourteen digits', GTIN, 'UNKNOWN', null],
  ['a web address', 'https://mail.example/01', 'UNKNOWN', null],
  ['nothing', '  ', 'UNKNOWN', null],
])('%s', (_name, scanned, format, gtin) => {
  expect(parseMedicineBarcode(scanned)).toEqual({
    rawValue: scanned.trim(),
    format,
    gtin,
    expiryDateIso: null,
    batchNumber: null,
    serialNumber: null,
  });
});

test.each<[string, string, (string | null)[]]>([
  ['bracketed', `(01)${GTIN}(17)250600(10) AB12${GS}(21)S1(240)x`, [GTIN, '2025-06-30', 'AB12', 'S1']],
  ['bracketed with a short product code', '(01)123(17)271131(10)AB12', [null, null, 'AB12', null]],
  ['the whole pack', `]d2${GS}01${GTIN}21ABC${GS}17270228${GS}10B7`, [GTIN, '2027-02-28', 'B7', 'ABC']],
  [
    'a serial without its end',
    `01${GTIN}21123456789012391EE06${GS}10B7`,
    [GTIN, null, 'B7', '123456789012391EE06'],
  ],
  ['a serial that runs on', `01${GTIN}211234567890123ZZ99`, [GTIN, null, null, '1234567890123']],
  [
    'fields of others',
    `01${GTIN}91EE06${GS}92${'x'.repeat(20)}${GS}17240229`,
    [GTIN, '2024-02-29', null, null],
  ],
  ['a production date', `01${GTIN}112503011728022910B7`, [GTIN, '2028-02-29', 'B7', null]],
  [
    'a variant, a weight and a best-before date',
    `01${GTIN}200131030005001527010110B7`,
    [GTIN, null, 'B7', null],
  ],
  ['a lone character before a separator', `01${GTIN}9${GS}10B7`, [GTIN, null, 'B7', null]],
  ['empty fields', `01${GTIN}21${GS}10`, [GTIN, null, null, null]],
  ['an expiry cut short', `01${GTIN}172707`, [GTIN, null, null, null]],
])('DataMatrix: %s', (_name, scanned, [gtin, expiryDateIso, batchNumber, serialNumber]) => {
  expect(parseMedicineBarcode(scanned)).toMatchObject({ gtin, expiryDateIso, batchNumber, serialNumber });
});

it('names the format unknown when only a batch was read', () => {
  const parsed = parseMedicineBarcode('(17)999999(10)AB12');
  expect(parsed).toMatchObject({ format: 'UNKNOWN', batchNumber: 'AB12' });
});

test.each([
  ['240229', '2024-02-29'],
  ['230229', null],
  ['240200', '2024-02-29'],
  ['271131', null],
  ['271301', null],
  ['270001', null],
  ['2701', null],
  ['27010a', null],
])('the date %s is %s', (text, date) => {
  expect(parseGs1Date(text)).toBe(date);
});

test.each([
  ['https://kalvio.example/join/fam-ab12-cd34?utm=1', 'FAM-AB12-CD34'],
  ['kalvio://family?a=1&TOKEN=fam%2Dab12#x', 'FAM-AB12'],
  ['https://kalvio.example/join/one?token=two', 'TWO'],
  ['https://kalvio.example/join/one?token=&x=1', 'ONE'],
  ['https://kalvio.example/JOIN/fam%20/x', 'FAM'],
  ['https://kalvio.example/join/fam-%E0%A4%A', 'FAM-%E0%A4%A'],
  ['  fam-1 ', 'FAM-1'],
  ['fam%2D1', 'FAM%2D1'],
  ['   ', ''],
])('the invite of "%s" is "%s"', (text, token) => {
  expect(extractFamilyInviteToken(text)).toBe(token);
});
