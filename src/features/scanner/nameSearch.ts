import { accessTokenOf } from '@/store/storeHelpers';
import { searchOfflineMedicines } from './catalogue/searchOfflineMedicines';
import type { ScannerServices } from './scannerServices';
import { hint, hintText, NO_HINT, type ScannerState, type ScannerStore, signInHint } from './scannerState';
import type { WhileLoading } from './whileLoading';

const MIN_QUERY_LENGTH = 2;

/** What a search while typing shows: the built-in catalogue answers at once. */
export function offlineMatches(query: string): Pick<ScannerState, 'results' | 'hasSearchedCatalog'> {
  const isLongEnough = query.trim().length >= MIN_QUERY_LENGTH;
  return { results: isLongEnough ? searchOfflineMedicines(query) : [], hasSearchedCatalog: isLongEnough };
}

/** Finds medicines by name: on the server for those who are signed in, else on the device. */
export function createNameSearch(
  scanner: ScannerStore,
  { getAppState, server }: ScannerServices,
  whileLoading: WhileLoading,
) {
  const { getState, setState } = scanner;
  return {
    handleSearchQueryChange(searchQuery: string): void {
      setState({ searchQuery, ...NO_HINT });
      // The server is asked only on demand. Earlier results stay, but say nothing of the new text.
      if (accessTokenOf(getAppState())) setState({ hasSearchedCatalog: false });
      else setState({ usedOfflineFallback: false, ...offlineMatches(searchQuery) });
    },

    async handleCatalogSearch(): Promise<void> {
      const query = getState().searchQuery.trim();
      if (query.length < MIN_QUERY_LENGTH) return setState(hint('scanner.errors.searchMinChars'));
      setState({ ...NO_HINT, hasSearchedCatalog: true });
      const accessToken = accessTokenOf(getAppState());
      if (!accessToken) return setState({ usedOfflineFallback: false, ...offlineMatches(query) });

      const answer = await whileLoading(server.searchMedicines(query, accessToken));
      if (answer.ok) return setState({ usedOfflineFallback: false, results: answer.data.results ?? [] });
      const results = searchOfflineMedicines(query);
      const usedOfflineFallback = results.length > 0;
      setState({ results, usedOfflineFallback });
      if (answer.kind === 'server' && answer.status === 401) setState(signInHint());
      else if (!usedOfflineFallback) setState(hintText(answer.message));
    },

    clearSearch(): void {
      setState({
        searchQuery: '',
        results: [],
        hasSearchedCatalog: false,
        usedOfflineFallback: false,
        ...NO_HINT,
      });
    },
  };
}
