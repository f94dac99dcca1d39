/** The long side at which the print on a box is sharp and the photo still quick to send. */
const BEST_LONG_SIDE = 1280;
const SHORTEST_LONG_SIDE = 960;
const LONGEST_LONG_SIDE = 1920;

/**
 * Chooses the size of photos of a box from the sizes that the camera offers, as "1280x720" texts.
 *
 * 1. The one nearest to 1280 on its long side, if any has between 960 and 1920.
 * 2. Else the middle one by area, of two the larger.
 * 3. None when the camera names none: its own size stays.
 */
export function pickOptimalOcrPictureSize(sizes: readonly string[]): string | undefined {
  const known = sizes.flatMap((text) => {
    const match = /^(\d+)x(\d+)$/.exec(text);
    if (!match) return [];
    const [width, height] = [Number(match[1]), Number(match[2])];
    return [{ text, longSide: Math.max(width, height), area: width * height }];
  });
  const distance = ({ longSide }: { longSide: number }) => Math.abs(longSide - BEST_LONG_SIDE);
  const [nearest] = known
    .filter(({ longSide }) => longSide >= SHORTEST_LONG_SIDE && longSide <= LONGEST_LONG_SIDE)
    .sort((a, b) => distance(a) - distance(b));
  const byArea = [...known].sort((a, b) => a.area - b.area);
  return (nearest ?? byArea[Math.floor(byArea.length / 2)])?.text;
}
