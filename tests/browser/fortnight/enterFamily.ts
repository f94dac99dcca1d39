import type { FamilyPhone } from './familyPhone';

/** Brings Anna, her father, her son and the dog into the app, in the way of somebody who has just installed it. */
export async function enterFamily(phone: FamilyPhone): Promise<void> {
  const { page } = phone;
  const goOn = () => page.getByTestId('onboarding-primary-btn').click();
  await page.getByTestId('auth-open-onboarding-btn').click();
  await page.getByTestId('onboarding-owner-name-input').fill('Anna');
  await goOn();
  await page.getByTestId('onboarding-member-name-input').fill('Viktor');
  await goOn();
  for (const step of [3, 5, 6, 7]) {
    await page.getByText(`Step ${step} of 7`).waitFor();
    await goOn();
  }
  await page.waitForURL('**/today');

  await phone.tab('Family');
  for (const [kind, label, name] of [
    ['Child', 'Name & display label', 'Misha'],
    ['Pet', 'Pet name', 'Rex'],
  ]) {
    await phone.press('Add family member or pet');
    await page.getByRole('radio', { name: kind }).click();
    await page.getByLabel(label).fill(name);
    if (kind === 'Pet') await phone.press('Dog');
    await phone.press('Create profile');
    await page.waitForURL('**/family');
  }
  await page.getByTestId('family-shared-access').getByRole('button', { name: 'Family Settings' }).click();
  await page.getByRole('switch', { name: 'Auto-add to shopping' }).click();
  await phone.back();
}

/** A course of every sort, each with its medicine in the cabinet. */
export async function enterCourses(phone: FamilyPhone): Promise<void> {
  const pressAll = async (...names: string[]) => {
    for (const name of names) await phone.press(name);
  };
  await enterPillPacks(phone);
  await enterCourse(phone, {
    who: 'Misha',
    medicine: 'Amoxicillin 250 mg',
    plan: () => pressAll('5. Time', '3× / day', '6. Duration', '10 days'),
    stock: [20, 20],
    expiry: '2026-04-20',
  });
  await enterCourse(phone, {
    who: 'Viktor',
    medicine: 'Lisinopril 10 mg',
    plan: async () => {
      await pressAll('5. Time', '1× / day', '0.5 tab.');
      await phone.pick('wizard-time-0', '07:45');
      await pressAll('6. Duration', 'Ongoing');
    },
    stock: [10, 30],
  });
  await enterCourse(phone, {
    who: 'Anna',
    medicine: 'Ibuprofen 200 mg',
    plan: async () => {
      await phone.press('As needed (PRN)');
      await phone.page.getByTestId('wizard-prn-min-hours').fill('4');
      await phone.page.getByTestId('wizard-prn-max-per-day').fill('3');
    },
    stock: [7, 20],
  });
  await enterCourse(phone, {
    who: 'Rex',
    medicine: 'Bravecto',
    plan: async () => {
      await phone.press('Every N days');
      await phone.page.getByTestId('wizard-interval-days').fill('30');
      await pressAll('6. Duration', 'Ongoing');
    },
    stock: [2, 2],
  });
}

interface NewCourse {
  who: string;
  medicine: string;
  /** Answers what is asked from the schedule on, up to the cabinet. */
  plan: () => Promise<void>;
  /** What is at home, and how much a pack holds. */
  stock: [left: number, pack: number];
  expiry?: string;
}

/** Enters a course whose medicine comes into the cabinet with it. */
async function enterCourse(phone: FamilyPhone, course: NewCourse): Promise<void> {
  const { page } = phone;
  await page.getByTestId('today-quick-add-btn').click();
  await page.getByRole('radio', { name: course.who }).click();
  await phone.press('2. Medicine');
  await page.getByLabel('Name & strength').fill(course.medicine);
  await phone.press('4. Schedule');
  await course.plan();
  await phone.press('7. Cabinet');
  await page.getByTestId('wizard-remaining').fill(`${course.stock[0]}`);
  await page.getByTestId('wizard-pack-size').fill(`${course.stock[1]}`);
  if (course.expiry) await phone.pick('wizard-expiry', course.expiry);
  await phone.press('8. Review');
  await phone.press('Create course');
  await page.waitForURL('**/today');
}

/** Anna is in the middle of a pack of 21 pills, and has another one. */
async function enterPillPacks(phone: FamilyPhone): Promise<void> {
  const { page } = phone;
  await phone.tab('Cabinet');
  await page.getByTestId('cabinet-add-btn').click();
  await page.getByTestId('medicine-name').fill('Yasmin');
  await phone.press('Enable pack mode');
  await phone.press('2 packs');
  await page.getByTestId('medicine-save').click();
  await phone.press('Great!');
  await phone.press(/Yasmin/);
  await phone.press('Adjust');
  await page.getByTestId('stock-amount').fill('11');
  await page.getByTestId('stock-save').click();
  await phone.press('Start course');
  await phone.press('4. Duration');
  await phone.pick('wizard-start-date', '2026-03-13');
  await phone.press('6. Review');
  await phone.press('Create course');
  await page.waitForURL('**/today');
}
