import { expect } from '@playwright/test';
import {
  compareCabinet,
  compareDiaryAndReport,
  compareMember,
  compareToday,
} from './fortnight/compareScreens';
import { enterCourses, enterFamily } from './fortnight/enterFamily';
import { day, FamilyCount, type Person } from './fortnight/familyCount';
import { FamilyPhone } from './fortnight/familyPhone';
import { test } from './test';

test.use({
  // Its clocks are put forward on the fortnight's Sunday, and the month ends two days later.
  timezoneId: 'Europe/Warsaw',
  permissions: ['notifications'],
  // So high that little has to be scrolled to, which takes time.
  viewport: { width: 412, height: 1800 },
  contextOptions: { reducedMotion: 'reduce' },
});

test('a family lives a fortnight with its medicines, and every number is right', async ({ context }) => {
  test.setTimeout(240_000);
  const phone = new FamilyPhone(context);
  const count = new FamilyCount();
  /** Tablets a day, in the long run. */
  const use = { Yasmin: 0.75, Amoxicillin: 3, Lisinopril: 0.5 };
  let today = 0;

  const at = (time: string) => phone.at(`${day(today)}T${time}`);
  const taken = (who: Person, time: string, tablets = 1) => count.take(who, day(today), time, tablets);
  const takeNext = async (who: Person, time: string, tablets = 1) => {
    await expect(phone.hero).toContainText(who);
    await expect(phone.hero).toContainText(time);
    await phone.page.getByTestId('hero-take-btn').click();
    taken(who, time, tablets);
  };
  const takeAll = async () => {
    for (const { who, time } of count.openOn(day(today))) {
      await takeNext(who, time, who === 'Viktor' ? use.Lisinopril : 1);
    }
  };
  const compare = async () => {
    await compareToday(phone, count, today);
    await compareCabinet(phone, count, use);
    await phone.tab('Today');
  };

  await test.step('the family and its five courses are entered', async () => {
    await at('07:00');
    await phone.openApp();
    await enterFamily(phone);
    await enterCourses(phone);
    count.plan('Viktor', 'Lisinopril', ['07:45'], 14);
    count.plan('Misha', 'Amoxicillin', ['08:30', '14:00', '20:30'], 10);
    count.plan('Rex', 'Bravecto', ['08:30'], 1);
    // The eleven that are left in the pack; then a pause of a week begins.
    count.plan('Anna', 'Yasmin', ['09:00'], 11);
    await compare();
  });

  await test.step('Monday: everything is taken, each in another way', async () => {
    await at('07:46');
    await phone.takeFromReminder('Viktor', 'Lisinopril', '0.5 tab.', '07:45');
    taken('Viktor', '07:45', 0.5);
    await at('08:20');
    await takeNext('Misha', '08:30');
    await phone.pressOnCard('Bravecto', '08:30', 'For Rex');
    taken('Rex', '08:30');
    await phone.openIntake('Yasmin', '09:00');
    await phone.page.getByTestId('intake-mark-taken-btn').click();
    taken('Anna', '09:00');
    await at('16:00');
    await takeNext('Misha', '14:00');
    await takeNext('Misha', '20:30');
    await compare();
    await phone.page.reload();
    await compareToday(phone, count, today);
  });

  await test.step('Tuesday: the app was closed over the night, and an intake is forgotten', async () => {
    await phone.closeApp();
    today = 1;
    await at('07:40');
    await phone.openApp();
    await takeNext('Viktor', '07:45', 0.5);
    await takeNext('Misha', '08:30');
    await takeNext('Anna', '09:00');
    await at('20:25');
    await phone.pressOnCard('Amoxicillin', '20:30', 'For Misha');
    taken('Misha', '20:30');
    await compare();
  });

  await test.step('Wednesday: twice as much, too late, too often, and past midnight', async () => {
    const { page } = phone;
    today = 2;
    await at('07:50');
    await phone.lookAt(day(1));
    await phone.openIntake('Amoxicillin', '14:00');
    for (const name of [/^Skip, Amoxicillin/, 'Forgot to take', 'Mark as missed']) await phone.press(name);
    count.miss('Misha', day(1), '14:00');
    await phone.lookAtToday();
    await takeNext('Viktor', '07:45', 0.5);

    await phone.openIntake('Amoxicillin', '08:30');
    await phone.press('Edit time / dose');
    await page.getByLabel('Amount (tab.)').fill('2');
    await page.getByTestId('intake-mark-taken-btn').click();
    taken('Misha', '08:30', 2);

    const painkiller = page.locator('[data-testid^=prn-card-]');
    for (const [time, limit] of [
      ['10:00', 'not before 14:00'],
      ['14:00', 'not before 18:00'],
      ['18:00', 'daily limit (3/3)'],
    ]) {
      await at(time);
      await painkiller.getByRole('button', { name: 'Taken' }).click();
      count.takeAsNeeded(day(today));
      await expect(painkiller).toContainText(limit);
    }

    await phone.openIntake('Amoxicillin', '14:00');
    await phone.press('Edit time / dose');
    await phone.pick('intake-taken-time-btn', '15:10');
    await page.getByTestId('intake-mark-taken-btn').click();
    taken('Misha', '14:00');
    await phone.pressOnCard('Amoxicillin', '20:30', 'For Misha');
    taken('Misha', '20:30');

    await phone.openCourseOf('Lisinopril', '07:45');
    await page.getByRole('tab', { name: 'Pause / Resume' }).click();
    await phone.pick('course-resume-date-btn', day(4));
    await phone.press('Pause course');
    await expect(page.getByText('Course paused until Mar 27')).toBeVisible();
    count.strike('Viktor', day(3));
    use.Lisinopril = 0;
    await phone.back();
    await phone.back();

    await at('23:30');
    await expect(phone.hero).toContainText('Yasmin');
    await page.getByTestId('hero-snooze-btn').click();
    await page.getByTestId('snooze-preset-60').click();
    count.putOff('Anna', day(2), '09:00', day(3));
    await compare();
  });

  await test.step('Thursday: taken after midnight, taken back and taken again', async () => {
    today = 3;
    await at('00:31');
    await phone.takeFromReminder('Anna', 'Yasmin', '00:30');
    count.take('Anna', day(2), '09:00', 1);
    await expect(phone.page.getByText('Taken: Yasmin (00:31)')).toBeVisible();
    await phone.closeApp();
    await at('08:20');
    await phone.openApp();
    await takeAll();
    await phone.pressOnCard('Yasmin', '09:00', 'Undo intake');
    count.takeBack('Anna', day(today), '09:00', 1);
    await takeNext('Anna', '09:00');
    await compare();
  });

  await test.step('Friday: the pause has ended by itself, and left Thursday as it was', async () => {
    today = 4;
    use.Lisinopril = 0.5;
    await at('07:40');
    await phone.lookAtToday();
    await takeAll();
    await compare();
  });

  await test.step('Saturday: more of the pills for blood pressure from Monday on', async () => {
    const { page } = phone;
    today = 5;
    await at('07:40');
    await phone.lookAtToday();
    await phone.openCourseOf('Lisinopril', '07:45');
    await page.getByLabel('Dosage (tab.)').fill('1');
    await page.getByRole('tab', { name: 'From date' }).click();
    await phone.pick('course-effective-date-btn', day(7));
    await phone.press('Apply from Mar 30');
    await expect(page.getByTestId('course-coming-change')).toHaveText('From Mar 30: 1 tab. · Daily · 07:45');
    await phone.back();
    await phone.back();
    await takeAll();
    await compare();
  });

  await test.step('Sunday: the clocks are put forward, and the antibiotic needs a new pack', async () => {
    const { page } = phone;
    const toBuy = page.getByRole('checkbox');
    today = 6;
    await at('13:55');
    await phone.lookAtToday();
    await takeNext('Viktor', '07:45', 0.5);
    await takeNext('Misha', '08:30');
    await takeNext('Anna', '09:00');
    await takeNext('Misha', '14:00');
    await compare();

    await phone.tab('Cabinet');
    await page.getByTestId('cabinet-shopping-btn').click();
    await expect(toBuy).toHaveText([/Bravecto/, /Amoxicillin.*1 pk \(×20\)/, /Ibuprofen/]);
    await toBuy.filter({ hasText: 'Amoxicillin' }).click();
    await page.getByTestId('shopping-move-btn').click();
    await expect(toBuy).toHaveText([/Bravecto/, /Ibuprofen/]);
    count.left.Amoxicillin += 20;
    await phone.back();
    await phone.press(/Amoxicillin/);
    await expect(page.getByTestId('medicine-remaining')).toHaveText('20 tab.');
    // That of the pack which is used up says nothing of the new one.
    await expect(page.getByTestId('medicine-storage')).toContainText('Expiry dateNot set');
    await phone.back();
    await phone.tab('Today');
    await takeNext('Misha', '20:30');
    await expect(page.getByTestId('today-low-stock')).toContainText('Ibuprofen 200 mg (Anna)4 tab. left');
    await compare();

    await compareMember(phone, count, ['Anna', 'Yasmin', 'Tomorrow at 09:00']);
    await compareMember(phone, count, ['Viktor', 'Lisinopril', 'Tomorrow at 07:45']);
    await compareMember(phone, count, ['Misha', 'Amoxicillin', 'Tomorrow at 08:30']);
    await compareMember(phone, count, ['Rex', 'Bravecto', 'Apr 22 at 08:30']);
    await compareDiaryAndReport(phone, count, today);
  });

  await test.step('Monday to Thursday: the month ends, and so do the antibiotic and the pack of pills', async () => {
    use.Lisinopril = 1;
    for (today of [7, 8, 9, 10]) {
      await at('07:40');
      await phone.lookAtToday();
      await takeAll();
      // Its ten days are over, and what is left will not be used.
      if (today === 10) use.Amoxicillin = 0;
      await compare();
    }
  });

  await test.step('Friday to Sunday: only pills for blood pressure, until there are none', async () => {
    for (today of [11, 12, 13]) {
      await at('07:40');
      await phone.lookAtToday();
      await takeAll();
    }
    today = 13;
    await compare();
    await compareMember(phone, count, ['Anna', 'Yasmin', 'Apr 10 at 09:00']);
    await compareMember(phone, count, ['Viktor', 'Lisinopril', 'Tomorrow at 07:45']);
    await compareMember(phone, count, ['Misha', 'Amoxicillin', null]);
    await compareDiaryAndReport(phone, count, today);
  });
});
