import { expect } from '@playwright/test';
import { test } from './test';

test('a label that is a fraction of a pixel too wide shrinks until it is whole', async ({ page }) => {
  await page.goto('/__dev/components');
  const label = page.getByRole('tab', { name: 'Фото упаковки' }).getByText('Фото упаковки');
  const width = await label.evaluate((node) => node.getBoundingClientRect().width);
  const missing = () =>
    label.evaluate((node) => {
      const text = document.createRange();
      text.selectNodeContents(node);
      return text.getBoundingClientRect().width - node.getBoundingClientRect().width;
    });
  // Browsers round widths in several places; whatever the font's, some of these fall on the wrong side.
  for (let tenths = 1; tenths <= 10; tenths++) {
    await label.evaluate(
      (node, room) => {
        node.style.maxWidth = `${room}px`;
      },
      width - tenths / 10,
    );
    await expect.poll(missing).toBeLessThan(0.05);
  }
});
