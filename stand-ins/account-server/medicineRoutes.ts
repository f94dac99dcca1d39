/*
 * Finds medicines by barcode or by name, takes in those that users add, and keeps photos. Searches
 * go through `data.medicines` and then the fixed catalogue, joined anew for each call, so an added
 * medicine is found at once and comes before a catalogue entry with the same barcode. Photos are
 * held as data URIs and become bytes again only when fetched.
 */
import { randomBytes } from 'node:crypto';
import type { CatalogMedicine } from '@/data/server/types';
import { readFields, readText } from '@/data/wire/readJson';
import type { Context } from './context';
import { Refusal, type Routes } from './routing';

type KnownMedicine = CatalogMedicine & { gtin?: string };

/**
 * Counted after trimming: " p " is one sign and finds nothing, "pa" is searched for.
 */
const SHORTEST_SEARCH = 2;

/** A few medicines to be found; what users of the server add comes on top. */
export const CATALOGUE: readonly KnownMedicine[] = [
  ['Paracetamol', '500 mg', 'TABLET', 20, '04600000000015'],
  ['Ibuprofen', '200 mg', 'TABLET', 50, '04600000000022'],
  ['Omeprazole', '20 mg', 'CAPSULE', 30, '04600000000039'],
  ['Cetirizine', '10 mg', 'TABLET', 10, '04600000000046'],
  ['Lactulose', '667 mg/ml', 'SYRUP', 200, '04600000000053'],
].map(([tradeName, dosageText, formType, packSize, gtin]) => ({
  tradeName: String(tradeName),
  displayName: `${tradeName} ${dosageText}`,
  dosageText: String(dosageText),
  inn: String(tradeName),
  manufacturer: 'Example Pharma',
  formType: String(formType),
  packSize: Number(packSize),
  gtin: String(gtin),
}));

/**
 * The whole match is the prefix to cut off before decoding, and its group is the content type to
 * answer with.
 */
const PHOTO = /^data:(image\/(?:jpeg|png|webp));base64,/;

export function medicineRoutes({ data, signedIn }: Context): Routes {
  const known = () => [...data.medicines, ...CATALOGUE];
  const findByGtin = (gtin: unknown) => {
    const digits = digitsOf(gtin);
    // Without digits nothing is looked up: medicines that have no barcode would otherwise match
    // any code that cannot be read.
    return digits ? known().find((medicine) => digitsOf(medicine.gtin) === digits) : undefined;
  };

  return {
    'GET /v1/medicines/lookup'(call) {
      signedIn(call);
      const medicine = findByGtin(call.query.get('gtin'));
      return { found: medicine !== undefined, medicine };
    },

    'GET /v1/medicines/search'(call) {
      signedIn(call);
      const text = (call.query.get('q') ?? '').trim().toLowerCase();
      const fits = ({ tradeName, inn }: KnownMedicine) => `${tradeName} ${inn}`.toLowerCase().includes(text);
      return { results: text.length < SHORTEST_SEARCH ? [] : known().filter(fits) };
    },

    /** Reads no pictures: it finds what the barcode tells. */
    'POST /v1/medicines/ocr-lookup'(call) {
      signedIn(call);
      const medicine = findByGtin(call.body.gtin);
      if (!medicine) return { found: false, candidates: [] };
      return { found: true, parsed: { ...medicine, name: medicine.tradeName }, candidates: [medicine] };
    },

    'POST /v1/medicines/contribute'(call) {
      signedIn(call);
      const { name, ...medicine } = readFields<KnownMedicine & { name: string }>(call.body);
      // The one `name` that is sent fills both names. They stand after the spread, so they win
      // over fields of the same name in the body.
      data.medicines.push({ ...medicine, tradeName: readText(name, ''), displayName: readText(name, '') });
    },

    'POST /v1/medicines/photos'(call) {
      const { user } = signedIn(call);
      const dataUri = readText(call.body.photoBase64, '');
      if (!PHOTO.test(dataUri)) throw new Refusal(400, 'BAD_PHOTO', 'This is no photo');
      // Nine bytes give exactly 12 signs of base64url, which fit into a path without escaping.
      const id = randomBytes(9).toString('base64url');
      data.photos.push({ id, userId: user.id, dataUri });
      return { photoUrl: `/v1/medicines/photos/${id}` };
    },

    'GET /v1/medicines/photos/:id'(call) {
      signedIn(call);
      const dataUri = data.photos.find(({ id }) => id === call.path.id)?.dataUri ?? '';
      // An unknown id leaves a text that does not match either, so one test covers both cases.
      const [prefix, type] = PHOTO.exec(dataUri) ?? [];
      if (!prefix) throw new Refusal(404, 'NOT_FOUND', 'There is no such photo');
      return new Response(Buffer.from(dataUri.slice(prefix.length), 'base64'), {
        headers: { 'Content-Type': type },
      });
    },

    'DELETE /v1/medicines/photos/:id'(call) {
      const { user } = signedIn(call);
      // Any signed-in user can fetch a photo, but only its owner can delete it; for others the
      // request changes nothing.
      data.photos = data.photos.filter(({ id, userId }) => id !== call.path.id || userId !== user.id);
    },
  };
}

/** Codes of 13 and 14 digits are the same but for a leading zero. */
function digitsOf(gtin: unknown): string {
  // "04600000000015" and "4600000000015" both become "4600000000015".
  return readText(gtin, '').replace(/^0+/, '');
}
