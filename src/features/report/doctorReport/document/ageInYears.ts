const OLDEST = 130;

/** Gives the whole years on a date. Who was born on 29 February is a year older on 1 March. */
export function ageInYears(birthDateIso: string | null | undefined, onDateIso: string): number | null {
  if (!birthDateIso || !/^\d{4}-\d{2}-\d{2}$/.test(birthDateIso)) return null;
  const birthYear = Number(birthDateIso.slice(0, 4));
  const year = Number(onDateIso.slice(0, 4));
  const isBeforeBirthday = onDateIso.slice(5) < birthDateIso.slice(5);
  const age = year - birthYear - (isBeforeBirthday ? 1 : 0);
  return birthYear > 0 && age >= 0 && age <= OLDEST ? age : null;
}
