import type { Page } from '@playwright/test';

/** The texts of the page that are cut off, broken within a word, or reach out of their box, each with its fault. */
export function unreadableTexts(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    /** Boxes are laid out in fractions of a pixel. */
    const SLACK = 0.6;

    const boxesOf = (node: Node, start = 0, end = node.textContent?.length ?? 0) => {
      const range = document.createRange();
      range.setStart(node, start);
      range.setEnd(node, end);
      return [...range.getClientRects()].filter(({ width }) => width > 0);
    };

    function faultOf(node: Node, parent: Element): string | null {
      const words = [...(node.textContent ?? '').matchAll(/[\p{L}\d]+/gu)].map(({ 0: word, index }) =>
        boxesOf(node, index, index + word.length),
      );
      if (words.some((boxes) => boxes.some(({ top }) => top > boxes[0].top + SLACK))) return 'broken';
      const letters = words.flat();
      for (let box: Element | null = parent; box; box = box.parentElement) {
        const { display, overflowX, webkitLineClamp, position } = getComputedStyle(box);
        if (display === 'inline' || display === 'contents') continue;
        if (overflowX === 'auto' || overflowX === 'scroll') return null;
        if (webkitLineClamp !== 'none' && box.scrollHeight > box.clientHeight + 2) return 'cut';
        const { left, right } = box.getBoundingClientRect();
        if (letters.some((word) => word.left < left - SLACK || word.right > right + SLACK)) {
          return overflowX === 'visible' ? 'outside' : 'cut';
        }
        if (position === 'absolute') return null;
      }
      return null;
    }

    const faults = new Set<string>();
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    for (let node = texts.nextNode(); node; node = texts.nextNode()) {
      const parent = node.parentElement;
      if (!parent?.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue;
      const fault = faultOf(node, parent);
      if (fault) faults.add(`${fault}: ${node.textContent}`);
    }
    return [...faults];
  });
}
