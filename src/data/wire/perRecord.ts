/**
 * Makes a function remember its result for each record. Records are values, replaced and never changed, so
 * a result holds for as long as the record lives; a family of 20,000 intakes changes one of them at a time.
 */
export function perRecord<Item extends object, Result>(
  compute: (item: Item) => Result,
): (item: Item) => Result {
  const results = new WeakMap<Item, { result: Result }>();
  return (item) => {
    let known = results.get(item);
    if (!known) {
      known = { result: compute(item) };
      results.set(item, known);
    }
    return known.result;
  };
}
