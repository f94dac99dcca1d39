interface Dated {
  dateIso: string;
}

/** Sorts by day, the oldest first. */
export function compareDates(a: Dated, b: Dated): number {
  return Number(a.dateIso > b.dateIso) - Number(a.dateIso < b.dateIso);
}
