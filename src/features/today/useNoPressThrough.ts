/** Only browsers need it: see their version. */
export function useNoPressThrough(_isOpen: boolean): void {}
