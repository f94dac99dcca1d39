import { useLocalSearchParams } from 'expo-router';

/** The texts in the screen's address. Anybody can write one: of a parameter that stands in it twice, the first counts. */
export function useRouteParams<Name extends string>(): Partial<Record<Name, string>> {
  const given = useLocalSearchParams();
  const params: Partial<Record<string, string>> = {};
  for (const [name, value] of Object.entries(given)) {
    params[name] = Array.isArray(value) ? value[0] : value;
  }
  return params;
}
