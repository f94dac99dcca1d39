import { expect, type Locator } from '@playwright/test';
import { aCourse, aSlot, aSnapshot, FIRST_DAY } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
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

test('a mouse that moves a little while it presses still presses', async ({ page }) => {
  const course = aCourse({ cabinetMedicineId: null });
  const family = aSnapshot({ medications: [course], intakeSlots: [aSlot({ status: 'TAKEN' })] });
  await openFamily(page, family, { at: `${FIRST_DAY}T12:00:00` });
  const pressOn = async (text: Locator) => {
    await text.scrollIntoViewIfNeeded();
    const box = await text.boundingBox();
    if (!box) throw new Error('It is not there');
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x + box.width / 3, y, { steps: 4 });
    // The browser tells of selected letters a moment later.
    await page.waitForTimeout(100);
    await page.mouse.up();
  };
  // What is no button reacts as well: the head of a card, a link, a choice.
  await pressOn(page.getByText('08:00', { exact: true }).first());
  await pressOn(page.getByText('Open course'));
  const day = page.getByRole('checkbox', { name: 'Tue' });
  await pressOn(day.getByText('Tue'));
  await expect(day).toHaveAttribute('aria-checked', 'false');
});

test("Windows' high contrast shows what is on or chosen", async ({ page }) => {
  await page.emulateMedia({ forcedColors: 'active' });
  await page.goto('/__dev/components');
  for (const control of [page.getByRole('switch'), page.getByRole('checkbox')]) {
    const fills = () =>
      control
        .first()
        .evaluate((node) => [node, ...node.children].map((part) => getComputedStyle(part).backgroundColor));
    const before = await fills();
    await control.first().click();
    await expect.poll(fills).not.toEqual(before);
  }
});
