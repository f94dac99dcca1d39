/**
 * Makes a function remember its result for each record. Records are values, replaced and never changed, so
 * a result holds for as long as the record lives; a family of 20,000 intakes changes one of them at a time.
 */
export function perRecord<Item extends object, Result extends object | string>(
  compute: (item: Item) => Result,
): (item: Item) => Result {
  const results = new WeakMap<Item, Result>();
  return (item) => {
    let result = results.get(item);
    if (result === undefined) {
      result = compute(item);
      results.set(item, result);
    }
    return result;
  };
}
