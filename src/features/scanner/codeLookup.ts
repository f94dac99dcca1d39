import { parseMedicineBarcode } from '@/domain/cabinet/codes';
import { accessTokenOf } from '@/store/storeHelpers';
import type { ScannerServices } from './scannerServices';
import { hint, NO_HINT, type ScannerState, type ScannerStore, signInHint } from './scannerState';
import type { WhileLoading } from './whileLoading';

/** The camera reports a code several times a second for as long as it is in view. */
const SAME_CODE_PAUSE_MS = 3500;

const NO_ANSWER: Pick<ScannerState, 'lookupResult' | 'barcodeNotFoundInCatalog'> = {
  lookupResult: null,
  barcodeNotFoundInCatalog: false,
};

export const NO_CODE: Partial<ScannerState> = { ...NO_ANSWER, parsed: null };

/** Finds a medicine by the code on its package. Signed out, the code is only read. */
export function createCodeLookup(
  scanner: ScannerStore,
  { getAppState, server }: ScannerServices,
  whileLoading: WhileLoading,
) {
  const { getState, setState } = scanner;
  let lastAcceptedScan = { code: '', at: 0 };

  async function runCodeLookup(text: string): Promise<void> {
    const code = text.trim();
    if (!code) return setState(hint('scanner.errors.emptyBarcode'));
    const parsed = parseMedicineBarcode(code);
    const { gtin } = parsed;
    setState({ parsed, ...NO_ANSWER, ...(gtin ? NO_HINT : hint('scanner.errors.invalidBarcode')) });
    const accessToken = accessTokenOf(getAppState());
    if (!gtin || !accessToken) return;

    const answer = await whileLoading(server.lookupMedicineByGtin(gtin, accessToken));
    // Another code was read meanwhile, or this one given up: one medicine must not get another's expiry date.
    if (getState().parsed?.gtin !== gtin) return;
    if (answer.ok && answer.data.found && answer.data.medicine) {
      setState({ lookupResult: answer.data.medicine, barcodeNotFoundInCatalog: false });
    } else if (answer.ok) {
      setState({ barcodeNotFoundInCatalog: true });
    } else {
      const isRefused = answer.kind === 'server' && answer.status === 401;
      const reason = isRefused ? signInHint() : hint('scanner.errors.catalogOffline');
      setState({ barcodeNotFoundInCatalog: true, ...reason });
    }
  }

  return {
    runCodeLookup,

    async handleBarcodeScanned({ data }: { data: string }): Promise<void> {
      const { activeKey, loading, lookupResult } = getState();
      if (activeKey !== 'barcode' || !data || loading || lookupResult) return;
      const at = Date.now();
      if (data === lastAcceptedScan.code && at - lastAcceptedScan.at < SAME_CODE_PAUSE_MS) return;
      lastAcceptedScan = { code: data, at };
      setState({ rawCode: data });
      await runCodeLookup(data);
    },

    resetBarcodeScan(): void {
      lastAcceptedScan = { code: '', at: 0 };
      setState({ ...NO_CODE, ...NO_HINT, rawCode: '' });
    },
  };
}
