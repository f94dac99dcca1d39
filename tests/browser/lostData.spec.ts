import { expect } from '@playwright/test';
import { aMedicine, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { CONTENTS_OFFSET, flipBit } from './flipBit';
import { openFamily } from './openFamily';
import { test } from './test';

/** Its history alone takes several pages of the file. */
const family = aSnapshot({
  cabinetMedicines: [aMedicine({ name: 'Aspirin' })],
  intakeSlots: Array.from({ length: 2000 }, (_, index) =>
    aSlot({ id: `slot_${index}`, dateIso: '2025-01-01', status: 'TAKEN' }),
  ),
});

for (const [where, at] of [
  ['in its first page', 500],
  ['further on', 65_536 * 2 + 500],
] as const) {
  test(`a database that is damaged ${where} is set aside when the user begins anew`, async ({ page }) => {
    await openFamily(page, family, { path: '/cabinet' });
    await expect(page.getByText('Aspirin')).toBeVisible();
    await flipBit(page, 'kalvio_v2_enc.db', CONTENTS_OFFSET + at);

    await page.goto('/');
    await expect(page.getByText('Your data could not be opened')).toBeVisible();
    await page.getByRole('button', { name: 'Begin anew' }).click();
    await expect(page.getByTestId('auth-email-input')).toBeVisible();
    await openFamily(page, aSnapshot({ cabinetMedicines: [aMedicine({ name: 'Zinc' })] }), {
      path: '/cabinet',
    });
    await expect(page.getByText('Zinc')).toBeVisible();

    // It is still there, for whoever can mend it.
    await flipBit(page, 'kalvio_v2_enc.db', CONTENTS_OFFSET + at);
  });
}
