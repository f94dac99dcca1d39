export type BarcodeFormat = 'EAN_13' | 'EAN_8' | 'GS1_DATAMATRIX' | 'UNKNOWN';

export interface ParsedMedicineBarcode {
  rawValue: string;
  format: BarcodeFormat;
  /** 14 digits, or the 8 of an EAN-8. */
  gtin: string | null;
  expiryDateIso: string | null;
  batchNumber: string | null;
  serialNumber: string | null;
}

type BarcodeFields = Omit<ParsedMedicineBarcode, 'rawValue' | 'format'>;

/** Ends a field of variable length. */
const GROUP_SEPARATOR = '\u001d';
const TRAILING_SEPARATORS = new RegExp(`${GROUP_SEPARATOR}+$`);
/** What names the kind of symbol, and separators that stand before everything. */
const PREFIX = new RegExp(`^(?:]d2|]C1|]Q3)?${GROUP_SEPARATOR}*`);

const GTIN = '01';
const BATCH = '10';
const EXPIRY = '17';
const SERIAL = '21';

/** Fields that begin so have this length, their identifier included, and no separator follows them. */
const FIXED_LENGTHS: readonly (readonly [start: RegExp, length: number])[] = [
  [/00/, 20],
  [/0[1-3]/, 16],
  [/04/, 18],
  [/1[1-9]/, 8],
  [/20/, 4],
  [/3[1-6]/, 10],
  [/41/, 16],
];
/** The length of serials on medicine packs: some readers swallow the separator after them. */
const UNENDED_SERIAL_LENGTH = 13;

const NOTHING: Readonly<BarcodeFields> = {
  gtin: null,
  expiryDateIso: null,
  batchNumber: null,
  serialNumber: null,
};

/** Reads the code of a medicine box: a retail barcode, or a DataMatrix with expiry, batch and serial. */
export function parseMedicineBarcode(scanned: string): ParsedMedicineBarcode {
  const rawValue = scanned.trim();
  const body = rawValue.replace(PREFIX, '');
  const retailFormat = retailFormatOf(body);
  if (retailFormat) {
    const gtin = retailFormat === 'EAN_13' ? `0${body}` : body;
    return { rawValue, format: retailFormat, ...NOTHING, gtin };
  }
  if (/\((?:01|17)\)/.test(body)) {
    const fields = readBracketed(body);
    const isKnown = fields.gtin !== null || fields.expiryDateIso !== null;
    return { rawValue, format: isKnown ? 'GS1_DATAMATRIX' : 'UNKNOWN', ...fields };
  }
  return /^01\d{14}/.test(body)
    ? { rawValue, format: 'GS1_DATAMATRIX', ...readElementString(body) }
    : { rawValue, format: 'UNKNOWN', ...NOTHING };
}

/** Reads YYMMDD. Day 00 is the last of the month. */
export function parseGs1Date(text: string): string | null {
  const match = /^(\d\d)(\d\d)(\d\d)$/.exec(text);
  if (!match) return null;
  const [, year = '', month = '', day = ''] = match;
  if (Number(month) < 1 || Number(month) > 12) return null;
  // Day 0 of the next month is the last day of this one.
  const monthLength = new Date(Date.UTC(2000 + Number(year), Number(month), 0)).getUTCDate();
  if (Number(day) > monthLength) return null;
  return `20${year}-${month}-${day === '00' ? monthLength : day}`;
}

/** Finds the invite's code in a link, or takes the text as the code itself. The server judges it. */
export function extractFamilyInviteToken(text: string): string {
  const pasted = text.trim();
  const inLink = /[?&]token=([^&#\s]+)/i.exec(pasted) ?? /\/join\/([^/?#\s]+)/i.exec(pasted);
  return (inLink?.[1] === undefined ? pasted : decodePercent(inLink[1])).trim().toUpperCase();
}

function retailFormatOf(body: string): 'EAN_13' | 'EAN_8' | null {
  if (/^\d{13}$/.test(body)) return 'EAN_13';
  return /^\d{8}$/.test(body) ? 'EAN_8' : null;
}

/** Reads "(01)04601234567890(17)250600(10)AB12". */
function readBracketed(body: string): BarcodeFields {
  const fields = { ...NOTHING };
  for (const [, identifier, group = ''] of body.matchAll(/\((\d{2,4})\)([^(]*)/g)) {
    const value = group.trim().replace(TRAILING_SEPARATORS, '');
    if (identifier === GTIN && /^\d{14}$/.test(value)) fields.gtin = value;
    if (identifier === EXPIRY) fields.expiryDateIso = parseGs1Date(value);
    if (identifier === SERIAL && value) fields.serialNumber = value;
    if (identifier === BATCH && value) fields.batchNumber = value;
  }
  return fields;
}

/** Walks the fields as they stand in the symbol: identifiers of two characters, values without brackets. */
function readElementString(body: string): BarcodeFields {
  const fields = { ...NOTHING };
  let at = 0;
  while (at + 2 <= body.length) {
    if (body[at] === GROUP_SEPARATOR) {
      at += 1;
      continue;
    }
    const identifier = body.slice(at, at + 2);
    const start = at + 2;
    const separator = body.indexOf(GROUP_SEPARATOR, at + 1);
    const [, length] = FIXED_LENGTHS.find(([fixed]) => fixed.test(identifier)) ?? [];
    // Any other field runs up to the next separator.
    let end = separator < 0 ? body.length : separator;

    if (length && at + length <= end) {
      end = at + length;
      if (identifier === GTIN) fields.gtin = body.slice(start, end);
      if (identifier === EXPIRY) fields.expiryDateIso = parseGs1Date(body.slice(start, end));
    } else if (identifier === SERIAL) {
      if (separator < 0) end = Math.min(start + UNENDED_SERIAL_LENGTH, end);
      fields.serialNumber = body.slice(start, end) || null;
    } else if (identifier === BATCH) {
      fields.batchNumber = body.slice(start, end) || null;
    }
    at = end;
  }
  return fields;
}

/** Links are read while a screen is drawn: a broken escape must not stop it. */
function decodePercent(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
