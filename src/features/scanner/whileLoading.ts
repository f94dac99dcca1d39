import type { ScannerStore } from './scannerState';

/** Gives what shows `loading` for as long as any of the requests handed to it is under way. */
export function createLoadingSign(scanner: ScannerStore) {
  let running = 0;
  return async function whileLoading<Answer>(request: Promise<Answer>): Promise<Answer> {
    running += 1;
    scanner.setState({ loading: true });
    const answer = await request;
    running -= 1;
    scanner.setState({ loading: running > 0 });
    return answer;
  };
}

export type WhileLoading = ReturnType<typeof createLoadingSign>;
