/**
 * Reads a number of a stored record. Records come from older and newer versions, from backups and from
 * other devices, so whatever their type says, a number may be missing or be no number at all.
 */
export function numberOr<Fallback>(value: unknown, fallback: Fallback): number | Fallback {
  return typeof value === 'number' && Number.isFinite(value) ? value : fallback;
}

/** Reads a number that only means something above 0: a dose, a size, a rate. */
export function positiveOr<Fallback>(value: unknown, fallback: Fallback): number | Fallback {
  return typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : fallback;
}
