import { expect } from '@playwright/test';
import { day, type FamilyCount, type Figures, type Medicine, type Person } from './familyCount';
import type { FamilyPhone } from './familyPhone';

/** How the cabinet is to be used just now, in tablets a day. */
export type DailyUse = Partial<Record<Medicine, number>>;

/** Compares Today, its week and its timeline with the paper. */
export async function compareToday(phone: FamilyPhone, count: FamilyCount, today: number): Promise<void> {
  const { page, hero } = phone;
  const figures = count.on(day(today));
  const [next] = count.openOn(day(today));
  if (next) {
    await expect(hero).toContainText(next.medicine);
  } else if (figures.taken === figures.planned) {
    await expect(page.getByTestId('hero-all-done')).toContainText(`${figures.taken}/${figures.planned}`);
  }
  await expect(page.getByRole('button', { name: 'Undo intake' })).toHaveCount(figures.taken);

  const monday = today - (today % 7);
  const marks = [0, 1, 2, 3, 4, 5, 6].map((after) => markOf(count.on(day(monday + after))));
  const shown = () =>
    page
      .locator('[data-testid^=date-pager-]')
      .evaluateAll((cells) => cells.map((cell) => cell.getAttribute('aria-label')?.split(', ')[2]));
  await expect.poll(shown).toEqual(marks);
}

function markOf({ planned, taken, missed }: Figures): string | undefined {
  if (planned === 0) return undefined;
  if (missed > 0) return 'Missed';
  return taken === planned ? 'Taken' : 'Planned';
}

/** Compares what the cabinet's list says of each medicine. It stays open. */
export async function compareCabinet(phone: FamilyPhone, count: FamilyCount, use: DailyUse): Promise<void> {
  const { Yasmin, Lisinopril, Ibuprofen, Bravecto } = count.left;
  const lasts = (medicine: Medicine, pack: number) => {
    const daily = use[medicine];
    if (!daily) return `${count.left[medicine]} of ${pack} tab.`;
    const days = Math.round((count.left[medicine] / daily) * 10) / 10;
    if (days === 0) return 'Empty';
    return days < 1 ? '< 1 day left' : `~${days}d left`;
  };
  const pills = Yasmin > 21 ? `Pack ${Yasmin - 21}/21 · Reserve: +1 pack` : 'In reserve: 1 pack';
  await phone.tab('Cabinet');
  await expect(phone.page.locator('[data-testid^=cabinet-medicine-]')).toContainText([
    inOrder(pills, lasts('Yasmin', 21)),
    inOrder('Amoxicillin', lasts('Amoxicillin', 20)),
    inOrder(Lisinopril > 0 ? `: ${Lisinopril} tab.` : 'Out of stock', lasts('Lisinopril', 30)),
    inOrder(`: ${Ibuprofen} tab.`, 'As needed'),
    inOrder(`Low: ${Bravecto} tab.`, `~${Bravecto * 30}`, '0.03 tab./d'),
  ]);
}

function inOrder(...texts: string[]): RegExp {
  return new RegExp(texts.map((text) => text.replace(/[.+]/g, '\\$&')).join('.*'));
}

/** Compares the diary of the last seven days, and from there the doctor's report on each of the family. */
export async function compareDiaryAndReport(
  phone: FamilyPhone,
  count: FamilyCount,
  today: number,
): Promise<void> {
  const { page } = phone;
  const week = count.between(day(today - 6), day(today));
  const asNeeded = count.asNeeded.filter((taken) => taken >= day(today - 6)).length;
  await phone.tab('Family');
  await phone.press('Open journal and history');
  await expect(page.getByTestId('history-adherence')).toHaveText(percent(week));
  await expect(page.getByText(`${week.taken} taken · ${week.missed} missed · ${asNeeded} PRN`)).toBeVisible();

  await phone.press('Report');
  for (const who of ['Anna', 'Viktor', 'Misha', 'Rex'] as const) {
    const all = count.between(day(0), day(today), who);
    await page.locator('[data-testid^=report-patient-]').filter({ hasText: who }).click();
    await expect(page.getByTestId('report-adherence')).toHaveText(percent(all));
    await expect(page.getByText(`${all.taken} of ${all.planned}`, { exact: true })).toBeVisible();
    await expect(page.getByTestId('report-kpi-grid')).toContainText(`Missed${all.missed}`);
  }
  await phone.back();
  await phone.back();
}

const percent = ({ taken, planned }: Figures) => `${Math.round((100 * taken) / planned)}%`;

/** Compares the page of a member, and that of the member's course: what is left, what was taken, what comes next. */
export async function compareMember(
  phone: FamilyPhone,
  count: FamilyCount,
  [who, medicine, next]: [who: Person, medicine: Medicine, next: string | null],
): Promise<void> {
  const { page } = phone;
  await phone.tab('Family');
  await page
    .getByTestId('family-scroll')
    .getByText(new RegExp(`^${who}( \\(You\\))?$`))
    .click();
  const course = page.getByRole('button', { name: new RegExp(medicine) });
  await expect(course).toContainText(`${count.left[medicine]} ${who === 'Rex' ? 'of 2 tab.' : 'u.'}`);
  await course.click();
  const taken = count.between(day(0), day(13), who).taken;
  await expect(page.getByText(`Intake history (${taken} record`)).toBeVisible();
  if (next) await expect(page.getByText(`Next dose: ${next}`)).toBeVisible();
  else await expect(page.getByText('Next dose')).toBeHidden();
  await phone.back();
  await phone.back();
}
