import { readFile } from 'node:fs/promises';
import { expect, type Page } from '@playwright/test';
import type { CareEvent } from '../../src/domain/records/care';
import { aCourse, aMedicine, aMember, aSlot, aSnapshot } from '../fixtures/smallFamily';
import { openFamily } from './openFamily';
import { test } from './test';

const NOON = '2026-03-20T12:00:00';
const cat = aMember({
  id: 'cat',
  name: 'Murka <b>',
  role: 'PET_NO_DEVICE',
  hasOwnDevice: false,
  isCurrentUser: false,
});
const visit: CareEvent = {
  id: 'rabies',
  type: 'VACCINATION',
  title: 'Rabies; booster',
  memberId: 'cat',
  responsibleId: 'member_anna',
  dateIso: '2026-03-25',
  timeIso: '10:30',
  repeatDays: null,
  status: 'SCHEDULED',
  updatedAtEpochMs: 1,
};
const family = aSnapshot({
  members: [aMember(), cat],
  cabinetMedicines: [aMedicine()],
  medications: [
    aCourse({ startDateIso: '2026-03-01' }),
    aCourse({ id: 'worms', memberId: 'cat', name: 'Deworming', cabinetMedicineId: null }),
  ],
  intakeSlots: [
    aSlot({ dateIso: '2026-03-18', status: 'TAKEN', takenAtIso: '08:10' }),
    aSlot({ dateIso: '2026-03-17', status: 'MISSED', skipReason: 'FELT_UNWELL', note: '=1+1' }),
    aSlot({ dateIso: '2026-03-02', status: 'MISSED' }),
    aSlot({
      memberId: 'cat',
      medicationId: 'worms',
      dateIso: '2026-03-18',
      status: 'TAKEN',
      takenAtIso: '08:00',
    }),
  ],
  careEvents: [visit],
});

async function download(page: Page, press: () => Promise<void>) {
  const [file] = await Promise.all([page.waitForEvent('download'), press()]);
  return { name: file.suggestedFilename(), text: await readFile(await file.path(), 'utf8') };
}

/** Collects the documents for which the browser's print dialog was opened. */
async function watchPrinting(page: Page): Promise<() => Promise<string[]>> {
  await page.addInitScript(() => {
    const printed: string[] = [];
    Object.assign(window, { printed });
    new MutationObserver((changes) => {
      for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
        if (node instanceof HTMLIFrameElement) printed.push(node.srcdoc);
      }
    }).observe(document, { childList: true, subtree: true });
  });
  return () => page.evaluate(() => Reflect.get(window, 'printed'));
}

test('a report is put together for the doctor, and leaves as a document, a table and a message', async ({
  page,
}) => {
  const printed = await watchPrinting(page);
  await openFamily(page, family, { at: NOON, path: '/report/doctor' });
  await expect(page.getByTestId('report-kpi-grid')).toContainText('Missed2');
  await page.getByRole('button', { name: '7 days' }).click();
  await expect(page.getByTestId('report-kpi-grid')).toContainText('Missed1');
  await expect(page.getByTestId('report-skip-reasons-section')).toContainText('Felt unwell / side effect: 1');

  await page.getByTestId('report-options-toggle').click();
  await page.getByRole('checkbox', { name: 'Skip reasons & notes' }).click();
  await expect(page.getByTestId('report-skip-reasons-section')).toHaveCount(0);

  const table = await download(page, () => page.getByTestId('report-export-csv-btn').dblclick());
  expect(table.name).toBe('kalvio-report-member_anna.csv');
  expect(table.text).toContain(
    '"Mar 17, 2026";"08:00";"";"";"Paracetamol";"Paracetamol";"1 TABLET";"Missed";"\'=1+1"',
  );
  await expect(page.getByText('CSV report ready')).toBeVisible();
  await expect(page.getByText('First report prepared')).toBeVisible();
  await page.getByRole('button', { name: 'Great!' }).click();

  await page.getByTestId('report-patient-cat').click();
  await page.getByTestId('report-export-pdf-btn').dblclick();
  await expect(page.getByText('Printable PDF report ready')).toBeVisible();
  const documents = await printed();
  expect(documents).toHaveLength(1);
  expect(documents[0]).toContain('<h1>Murka &lt;b&gt;</h1>');
  expect(documents[0]).toContain('Rabies; booster');
  // Android's browsers tell that the printing is over before they ask for the document's pages.
  const frame = page.locator('iframe');
  await frame.evaluate((element: HTMLIFrameElement) =>
    element.contentWindow?.dispatchEvent(new Event('afterprint')),
  );
  await expect(frame.contentFrame().locator('h1')).toHaveText('Murka <b>');

  await page.getByRole('button', { name: 'Text', exact: true }).click();
  const message = page.getByRole('dialog').getByRole('textbox');
  await expect(message).toHaveValue(/^KALVIO · MEDICATION SUMMARY\nPatient: Murka <b>\nPeriod: Mar 13, 2026/);
  await page.getByRole('dialog').getByRole('button', { name: '✕' }).click();
  await expect(page.getByText('Text summary ready to share')).toBeVisible();
});

test('the schedule goes into a calendar file, which tells as much as the family allows', async ({ page }) => {
  await openFamily(page, family, { at: NOON, path: '/calendar/integrations' });
  const exportFile = () => download(page, () => page.getByTestId('calendar-export-ics-btn').dblclick());
  const masked = await exportFile();
  expect(masked.name).toBe('kalvio-schedule.ics');
  expect(masked.text).toContain('SUMMARY:Kalvio · Care event\r\n');
  expect(masked.text).not.toContain('Rabies');
  await expect(page.getByText('Calendar .ics file ready')).toBeVisible();

  const preview = page.getByTestId('calendar-event-preview');
  await expect(preview).not.toContainText('Rabies');
  await page.getByRole('switch', { name: 'Hide medication names' }).click();
  await expect(preview).toContainText('Rabies; booster · Murka <b>');
  await page.getByTestId('calendar-name-collapsible').click();
  await page.getByLabel('Target calendar name').fill('  Pets, and us ');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByTestId('calendar-name-collapsible')).toContainText('Pets, and us');

  // So soon after the last export, a press would count as the second half of its double press.
  await page.waitForTimeout(500);
  const open = await exportFile();
  expect(open.text).toContain('X-WR-CALNAME:Pets\\, and us\r\n');
  expect(open.text).toContain('SUMMARY:Kalvio · Murka <b>: Rabies\\; booster\r\n');

  // No browser reaches the device's own calendar: nothing may say that it went there.
  await expect(page.getByTestId('calendar-native-sync-btn')).toHaveCount(0);
  await expect(page.getByRole('switch')).toHaveCount(1);
  await page.goto('/care-event/new');
  await page.getByTestId('care-event-title').fill('Dentist');
  await page.getByTestId('care-event-save').click();
  await expect(page.getByText('Event "Dentist" added', { exact: true })).toBeVisible();
  const id = await page.evaluate(() => window.kalvioTest?.store.getState().snapshot.careEvents.at(-1)?.id);
  await page.goto(`/care-event/${id}`);
  await expect(page.getByText('Responsible person')).toBeVisible();
  await expect(page.getByText('Export enabled')).toHaveCount(0);
});
