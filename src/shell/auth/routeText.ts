/** Reads a route parameter. Links come from outside: one that names a parameter twice gives a list. */
export function routeText(value: string | string[] | undefined): string {
  return typeof value === 'string' ? value.trim() : '';
}
