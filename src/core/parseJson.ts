/** Reads stored or received JSON. What is missing or no JSON gives null; the caller vouches for the type. */
export function parseJson<Value = unknown>(text: string | null): Value | null {
  try {
    return JSON.parse(text ?? '');
  } catch {
    return null;
  }
}
