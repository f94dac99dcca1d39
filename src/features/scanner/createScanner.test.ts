import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { ApiServerFailure } from '@/data/server/types';
import { systemSettings } from '@/platform/systemSettings';
import { aSession } from '@/store/testing/aSession';
import { useKalvioStore } from '@/store/useKalvioStore';
import { createScanner } from './createScanner';

const EAN = '4602233004192';
const GTIN = `0${EAN}`;
const OTHER_EAN = '4607027761015';
const DATA_MATRIX = `01${GTIN}1727033110AB12`;

const nurofen = { tradeName: 'Nurofen', dosageText: '200 mg', formType: 'TABLET', packSize: 20 };
const refused: ApiServerFailure = { ok: false, kind: 'server', status: 401, code: 'AUTH', message: 'No' };
const offline = { ok: false, kind: 'network', message: 'No connection' } as const;
const success = <Data>(data: Data) => ({ ok: true, data, status: 200 }) as const;

const server = {
  lookupMedicineByGtin: vi.fn(),
  lookupMedicineByOcr: vi.fn(),
  searchMedicines: vi.fn(),
  contributeMedicine: vi.fn(),
};
const permissions = { read: vi.fn(), request: vi.fn() };
const openAppSettings = vi.fn(async () => true);
const pickPhoto = vi.fn();
const showToast = vi.fn();

const GRANTED = { granted: true, status: 'granted', canAskAgain: true } as const;

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 });
  vi.resetAllMocks();
  syncI18nLocale('en');
  signIn();
});
afterEach(() => vi.useRealTimers());

const signIn = () => useKalvioStore.setState({ authMode: 'authenticated', session: aSession(), showToast });
const signOut = () => useKalvioStore.setState({ authMode: 'local-only', session: null });

function openScanner() {
  const scanner = createScanner({
    getAppState: useKalvioStore.getState,
    server,
    permissions,
    openAppSettings,
    pickPhoto,
  });
  return { ...scanner, state: scanner.store.getState, set: scanner.store.setState };
}

/** An answer that comes when the test says so. */
function laterAnswer<Answer>() {
  let give: (answer: Answer) => void = () => {};
  const answer = new Promise<Answer>((resolve) => {
    give = resolve;
  });
  return { answer, give };
}

describe('signed out', () => {
  it('reads codes, searches by name, and sends nothing at all', async () => {
    signOut();
    const { state, ...scanner } = openScanner();
    await scanner.runCodeLookup(DATA_MATRIX);
    expect(state()).toMatchObject({
      parsed: { gtin: GTIN, expiryDateIso: '2027-03-31', batchNumber: 'AB12' },
      barcodeNotFoundInCatalog: false,
      message: null,
    });
    scanner.contribute({ name: 'Nurofen' });

    await scanner.submitOcrImage('abc');
    expect(state()).toMatchObject({ signInSuggested: true, ocrBusy: false });

    scanner.handleSearchQueryChange(' нурофен ');
    expect(state()).toMatchObject({ hasSearchedCatalog: true, message: null, signInSuggested: false });
    expect(state().results).toHaveLength(3);
    scanner.handleSearchQueryChange(' н ');
    expect(state()).toMatchObject({ hasSearchedCatalog: false, results: [] });

    // A text that was typed, or read on a photo, before the search was opened.
    scanner.set({ searchQuery: 'зодак', torchOn: true });
    scanner.switchMode('manual');
    expect(state()).toMatchObject({ results: [{ tradeName: 'Зодак' }], torchOn: false });
    await scanner.handleCatalogSearch();
    for (const request of Object.values(server)) expect(request).not.toHaveBeenCalled();
  });
});

describe('a code', () => {
  it('is looked up once while it stays in view, again after a pause, and no more once it is found', async () => {
    const { state, ...scanner } = openScanner();
    server.lookupMedicineByGtin.mockResolvedValueOnce(success({ found: false }));
    await scanner.handleBarcodeScanned({ data: EAN });
    expect(server.lookupMedicineByGtin).toHaveBeenCalledWith(GTIN, 'access-1');
    expect(state()).toMatchObject({ rawCode: EAN, barcodeNotFoundInCatalog: true, message: null });

    vi.advanceTimersByTime(3499);
    await scanner.handleBarcodeScanned({ data: EAN });
    expect(server.lookupMedicineByGtin).toHaveBeenCalledTimes(1);

    vi.advanceTimersByTime(1);
    server.lookupMedicineByGtin.mockResolvedValue(success({ found: true, medicine: nurofen }));
    await scanner.handleBarcodeScanned({ data: EAN });
    expect(state()).toMatchObject({ lookupResult: nurofen, barcodeNotFoundInCatalog: false });
    await scanner.handleBarcodeScanned({ data: OTHER_EAN });
    expect(server.lookupMedicineByGtin).toHaveBeenCalledTimes(2);

    scanner.resetBarcodeScan();
    expect(state()).toMatchObject({ parsed: null, lookupResult: null, rawCode: '' });
    await scanner.handleBarcodeScanned({ data: EAN });
    expect(state().lookupResult).toEqual(nurofen);
  });

  it.each([
    [refused, { signInSuggested: true, message: expect.stringMatching(/^Sign in/) }],
    [offline, { signInSuggested: false, message: expect.stringMatching(/^Catalog offline/) }],
  ])('that cannot be looked up is kept', async (failure, hint) => {
    const { state, runCodeLookup } = openScanner();
    server.lookupMedicineByGtin.mockResolvedValue(failure);
    await runCodeLookup(DATA_MATRIX);
    expect(state()).toMatchObject({ ...hint, barcodeNotFoundInCatalog: true, loading: false });
    expect(state().parsed?.batchNumber).toBe('AB12');
  });

  it('without a product number is not looked up', async () => {
    const { state, runCodeLookup } = openScanner();
    await runCodeLookup('(17)270331');
    expect(state()).toMatchObject({ parsed: { gtin: null, expiryDateIso: '2027-03-31' } });
    expect(state().message).toMatch(/^Could not extract/);
    await runCodeLookup('  ');
    expect(state().message).toMatch(/^Enter barcode/);
    expect(state().parsed).not.toBeNull();
    expect(server.lookupMedicineByGtin).not.toHaveBeenCalled();
  });

  it('does not get the answer that was meant for another one', async () => {
    const { state, ...scanner } = openScanner();
    const [first, second] = [laterAnswer(), laterAnswer()];
    server.lookupMedicineByGtin.mockReturnValueOnce(first.answer).mockReturnValueOnce(second.answer);
    const firstDone = scanner.runCodeLookup(EAN);
    await scanner.handleBarcodeScanned({ data: OTHER_EAN });
    expect(state().parsed?.gtin).toBe(GTIN);

    const secondDone = scanner.runCodeLookup(OTHER_EAN);
    first.give(success({ found: true, medicine: nurofen }));
    await firstDone;
    expect(state()).toMatchObject({ lookupResult: null, loading: true });

    scanner.switchMode('ocr');
    second.give(offline);
    await secondDone;
    scanner.switchMode('barcode');
    expect(state()).toMatchObject({ parsed: null, barcodeNotFoundInCatalog: false, loading: false });
  });

  it('goes along to the photo from its card, not from the tabs', async () => {
    const { state, ...scanner } = openScanner();
    server.lookupMedicineByGtin.mockResolvedValue(success({ found: false }));
    server.lookupMedicineByOcr.mockResolvedValue(success({ found: false }));
    await scanner.runCodeLookup(EAN);
    scanner.switchMode('ocr', true);
    await scanner.submitOcrImage('data:image/jpeg;base64, abc ', 'file:///photo.jpg');
    expect(server.lookupMedicineByOcr).toHaveBeenLastCalledWith('abc', GTIN, 'access-1');
    expect(state()).toMatchObject({ ocrPreviewUri: 'file:///photo.jpg', results: [], ocrBusy: false });
    expect(state().message).toMatch(/^Could not read the box/);

    scanner.switchMode('barcode');
    expect(state()).toMatchObject({ ocrResponse: null, ocrPreviewUri: null });
    scanner.switchMode('ocr');
    await scanner.submitOcrImage('abc');
    expect(server.lookupMedicineByOcr).toHaveBeenLastCalledWith('abc', undefined, 'access-1');
  });

  it('that the catalogue lacks is contributed with the name that is chosen for it', async () => {
    const scanner = openScanner();
    server.lookupMedicineByGtin.mockResolvedValueOnce(success({ found: false }));
    await scanner.runCodeLookup(EAN);
    scanner.contribute({ gtin: '1', name: ' ' });
    scanner.contribute({ gtin: '1', name: ' Nurofen ', inn: ' ', form: 'capsule', packSize: 20 });
    expect(server.contributeMedicine.mock.calls).toEqual([
      ['access-1', { gtin: GTIN, name: 'Nurofen', formType: 'TABLET', formDescription: '', packSize: 20 }],
    ]);

    server.lookupMedicineByGtin.mockResolvedValue(success({ found: true, medicine: nurofen }));
    await scanner.runCodeLookup(OTHER_EAN);
    scanner.contribute({ name: 'Nurofen' });
    expect(server.contributeMedicine).toHaveBeenCalledTimes(1);
  });
});

describe('a photo', () => {
  it('opens the search on what was read', async () => {
    const { state, submitOcrImage } = openScanner();
    const answer = {
      found: true,
      parsed: { name: ' Nurofen ' },
      candidates: [nurofen],
      engine: 'vision_llm',
    };
    server.lookupMedicineByOcr.mockResolvedValueOnce(success(answer));
    await submitOcrImage('abc');
    expect(state()).toMatchObject({ ocrResponse: answer, results: [nurofen], searchQuery: 'Nurofen' });

    server.lookupMedicineByOcr.mockResolvedValue(offline);
    await submitOcrImage('abc');
    expect(state()).toMatchObject({
      ocrResponse: null,
      results: [],
      message: 'Photo recognition error: No connection',
    });
  });

  it('may be so large and no larger', async () => {
    const { state, submitOcrImage } = openScanner();
    server.lookupMedicineByOcr.mockResolvedValue(success({ found: true }));
    await submitOcrImage('a'.repeat(3_800_001));
    expect(state().message).toMatch(/^Image exceeds/);
    expect(server.lookupMedicineByOcr).not.toHaveBeenCalled();
    await submitOcrImage('a'.repeat(3_800_000));
    expect(server.lookupMedicineByOcr).toHaveBeenCalledTimes(1);
  });

  it('is taken once the camera may be used and is there', async () => {
    const { state, ...scanner } = openScanner();
    permissions.read.mockResolvedValue({ granted: false, status: 'undetermined', canAskAgain: true });
    permissions.request.mockResolvedValue(GRANTED);
    const asked = scanner.handleCaptureOcrPhoto();
    await vi.runAllTimersAsync();
    await asked;
    expect(state()).toMatchObject({ cameraPermission: GRANTED, message: null, ocrBusy: false });

    await scanner.handleCaptureOcrPhoto();
    expect(state()).toMatchObject({ message: 'Camera starting — tap again in a moment.', ocrBusy: false });

    const takePhoto = vi.fn();
    scanner.cameraRef.current = { takePhoto, getPictureSizes: async () => ['640x480', '1280x720'] };
    await scanner.handleCameraReady();
    expect(state().pictureSize).toBe('1280x720');
    takePhoto.mockRejectedValueOnce(new Error('Lens cap'));
    await scanner.handleCaptureOcrPhoto();
    expect(state()).toMatchObject({ message: 'Lens cap', ocrBusy: false });

    takePhoto.mockResolvedValue({ uri: 'file:///photo.jpg', base64: 'abc' });
    server.lookupMedicineByOcr.mockResolvedValue(success({ found: true }));
    await scanner.handleCaptureOcrPhoto();
    expect(takePhoto).toHaveBeenLastCalledWith({ quality: 0.68, base64: true });
    expect(state()).toMatchObject({ ocrPreviewUri: 'file:///photo.jpg', ocrBusy: false, message: null });
  });

  it.each([
    [{ ok: false, denied: true, canAskAgain: true }, 'Gallery permission denied.'],
    [{ ok: true, uri: 'file:///photo.jpg' }, 'Could not read selected photo.'],
    [{ ok: false, cancelled: true }, null],
  ])('from the gallery: %j', async (picked, message) => {
    const { state, handlePickOcrGalleryPhoto } = openScanner();
    pickPhoto.mockResolvedValue(picked);
    await handlePickOcrGalleryPhoto();
    expect(state().message).toBe(message);
  });
});

describe('a name', () => {
  it('is looked for on the server, and on the device when that fails', async () => {
    const { state, ...scanner } = openScanner();
    server.searchMedicines.mockResolvedValueOnce(success({ results: [nurofen] }));
    scanner.handleSearchQueryChange(' нурофен ');
    expect(state()).toMatchObject({ results: [], hasSearchedCatalog: false });
    await scanner.handleCatalogSearch();
    expect(server.searchMedicines).toHaveBeenCalledWith('нурофен', 'access-1');
    expect(state()).toMatchObject({ results: [nurofen], usedOfflineFallback: false });

    server.searchMedicines.mockResolvedValueOnce(offline);
    await scanner.handleCatalogSearch();
    expect(state()).toMatchObject({ usedOfflineFallback: true, message: null });
    expect(state().results).toHaveLength(3);

    server.searchMedicines.mockResolvedValueOnce(refused);
    await scanner.handleCatalogSearch();
    expect(state()).toMatchObject({ usedOfflineFallback: true, signInSuggested: true });

    scanner.handleSearchQueryChange('zzz');
    server.searchMedicines.mockResolvedValue(offline);
    await scanner.handleCatalogSearch();
    expect(state()).toMatchObject({ results: [], usedOfflineFallback: false, message: 'No connection' });

    scanner.clearSearch();
    await scanner.handleCatalogSearch();
    expect(state().message).toMatch(/^Enter at least 2/);
  });
});

describe('the camera permission', () => {
  const blocked = { granted: false, status: 'denied', canAskAgain: false } as const;
  const undecided = { granted: false, status: 'undetermined', canAskAgain: true } as const;

  it.each([
    ['was refused', blocked, blocked, null],
    ['is allowed all the same', GRANTED, undecided, expect.stringMatching(/^The camera is not available/)],
  ])('gives way to what keeps the camera from starting when it %s', async (_, read, shown, message) => {
    const { state, ...scanner } = openScanner();
    permissions.read.mockResolvedValue(read);
    await scanner.handleCameraFailed();
    expect(state()).toMatchObject({ cameraPermission: shown, message });
    // Back in the app, it is tried again.
    await scanner.readCameraPermission();
    expect(state()).toMatchObject({ cameraPermission: read, message: null });
  });

  it.each([
    ['granted already', GRANTED, undefined, true, []],
    ['blocked', blocked, undefined, false, [/^Camera access is blocked/]],
    ['refused for good', undecided, blocked, false, [/^Open Permissions/]],
    ['refused for now', undecided, { ...undecided, status: 'denied' }, false, []],
  ])('%s', async (_, read, request, granted, toasts) => {
    const { state, handleRequestCameraPermission } = openScanner();
    vi.spyOn(systemSettings, 'isSupported', 'get').mockReturnValue(true);
    openAppSettings.mockResolvedValue(true);
    permissions.read.mockResolvedValue(read);
    permissions.request.mockResolvedValue(request);
    const first = handleRequestCameraPermission();
    expect(await handleRequestCameraPermission()).toBe(false);
    await vi.runAllTimersAsync();
    expect(await first).toBe(granted);
    expect(state()).toMatchObject({ requestingPermission: false, permissionHintVisible: !granted });
    expect(showToast.mock.calls.slice(1).flat()).toEqual(toasts.map((text) => expect.stringMatching(text)));
    expect(openAppSettings).toHaveBeenCalledTimes(toasts.length);
  });
});
