/** A browser's back button is the browser's own: it leads to the page before. */
export function onBackButton(_goBack: () => void): () => void {
  return () => {};
}
