import { readFileSync } from 'node:fs';
import { expect, type Page } from '@playwright/test';
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer';
import { aMedicine, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const TODAY = '2026-03-10';
const GTIN = '04602565019284';
const SEPARATOR = '\u001d';
/** As it stands on Russian packages: product, serial number, expiry date and batch, then the proof of origin. */
const PACKAGE_CODE = [`01${GTIN}215ABCDEF12345X`, '17270331' + '10T94102B', '91EE08', '92c2lnbmVk'].join(
  SEPARATOR,
);

test.use({ permissions: ['camera'] });

/** Gives the page a camera that sees a DataMatrix code. */
async function holdIntoCamera(page: Page, text: string) {
  const wasm = readFileSync('node_modules/zxing-wasm/dist/writer/zxing_writer.wasm');
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } });
  const { svg } = await writeBarcode(text, { format: 'DataMatrix' });
  await page.addInitScript((svg) => {
    const { mediaDevices } = navigator;
    const camera = { kind: 'videoinput', deviceId: '', groupId: '', label: '' } as const;
    mediaDevices.enumerateDevices = async () => [{ ...camera, toJSON: () => camera }];
    mediaDevices.getUserMedia = async () => {
      const code = new Image(300, 300);
      code.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
      await code.decode();
      const picture = Object.assign(document.createElement('canvas'), { width: 1280, height: 720 });
      const drawing = picture.getContext('2d')!;
      const draw = () => {
        drawing.fillStyle = 'white';
        drawing.fillRect(0, 0, 1280, 720);
        drawing.drawImage(code, 490, 210, 300, 300);
      };
      draw();
      setInterval(draw, 100);
      return picture.captureStream();
    };
  }, svg);
}

test('a package held into the camera fills in the medicine, and so does one found by name', async ({
  page,
}) => {
  await holdIntoCamera(page, PACKAGE_CODE);
  await openFamily(page, aSnapshot({ lastActiveDateIso: TODAY }), { path: '/cabinet' });
  await page.getByRole('button', { name: 'Scan package' }).click();
  const result = page.getByTestId('scanner-code-result');
  await expect(result).toContainText(GTIN);
  await expect(result).toContainText('Mar 31, 2027');

  await result.getByRole('button', { name: 'Search offline' }).click();
  await page.getByTestId('scanner-query').fill('нурофен');
  await page.getByTestId('scanner-candidate').filter({ hasText: 'для детей' }).click();
  await expect(page.getByLabel('Medicine name')).toHaveValue('Нурофен для детей');
  await expect(page.getByLabel('Remaining (ml)')).toHaveValue('100');
  await expect(page.getByLabel('GTIN')).toHaveValue(GTIN);
  await expect(page.getByLabel('Batch')).toHaveValue('T94102B');
  await page.getByTestId('medicine-save').click();
  // Ready for the next package.
  await page.waitForURL('**/scanner');

  // It gets nothing of the first one's code. A spot-on is counted in pipettes, one a dose.
  await page.getByRole('button', { name: 'Great!' }).click();
  await page.getByTestId('scanner-query').fill('стронгхолд');
  await page.getByTestId('scanner-candidate').filter({ hasText: 'Стронгхолд' }).click();
  await page.getByTestId('medicine-save').click();
  await page.waitForURL('**/scanner');
  const medicines = await page.evaluate(() => window.kalvioTest?.store.getState().snapshot.cabinetMedicines);
  const spotOn = medicines?.find(({ name }) => name === 'Стронгхолд');
  expect(spotOn).toMatchObject({ remainingUnits: 3, defaultDoseAmount: 1, defaultDoseUnit: 'UNIT' });
  expect(JSON.stringify(spotOn)).not.toMatch(new RegExp(`${GTIN}|T94102B|2027-03-31`));
});

test('a camera that is refused although it counts as allowed does not claim to scan, and starts once it may', async ({
  page,
}) => {
  await holdIntoCamera(page, PACKAGE_CODE);
  await page.addInitScript(() => {
    const { getUserMedia } = navigator.mediaDevices;
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'));
    addEventListener('allow-camera', () => {
      navigator.mediaDevices.getUserMedia = getUserMedia;
    });
  });
  await openFamily(page, aSnapshot({ lastActiveDateIso: TODAY }), { path: '/scanner' });
  await expect(page.getByText(/^The camera is not available right now/)).toBeVisible();
  await expect(page.getByText('Auto-scan active')).toBeHidden();
  await page.evaluate(() => dispatchEvent(new Event('allow-camera')));
  await page.getByRole('button', { name: 'Allow camera' }).click();
  await expect(page.getByTestId('scanner-code-result')).toContainText(GTIN);
  await expect(page.getByText(/^The camera is not available right now/)).toBeHidden();
});

test('a medicine being edited gets the code that was typed, and keeps the rest', async ({ page }) => {
  const syrup = aMedicine({
    id: 'cab_syrup',
    name: 'Syrup',
    form: 'SYRUP',
    defaultDoseUnit: 'ML',
    packSize: 100,
  });
  const family = aSnapshot({ lastActiveDateIso: TODAY, cabinetMedicines: [syrup] });
  await openFamily(page, family, { path: '/cabinet/cab_syrup/edit' });
  await page.getByLabel('Note').fill('Top shelf');
  await page.getByRole('button', { name: 'Update via scan or search' }).click();
  await page.getByRole('button', { name: 'Type digits' }).click();
  await page.getByTestId('scanner-code').fill('4602565019284');
  await page.getByTestId('scanner-code').press('Enter');
  await page.getByRole('button', { name: 'Enter manually' }).click();

  await expect(page.getByLabel('GTIN')).toHaveValue(GTIN);
  await expect(page.getByLabel('Note')).toHaveValue('Top shelf');
  await expect(page.getByLabel('Per pack (ml)')).toHaveValue('100');
  await page.getByTestId('medicine-save').click();
  // No editor with the old values is left beneath.
  await page.waitForURL('**/cabinet');
});
