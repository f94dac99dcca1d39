import { type BrowserContext, expect, type Page } from '@playwright/test';

/** In the zone of the fortnight the clocks are put forward in the night to this day. */
const SUMMER_TIME = '2026-03-29T03:00';

/** Anna's phone, and what she does on it all the time. */
export class FamilyPhone {
  private shown: Page | undefined;

  constructor(private readonly context: BrowserContext) {}

  get page(): Page {
    if (!this.shown) throw new Error('The app is not open');
    return this.shown;
  }

  /** The intake that Today puts first. */
  get hero() {
    return this.page.getByTestId('hero-next-intake');
  }

  /** Sets the clock, as "2026-03-23T07:00". From there it goes on, like that of a phone which had been put aside. */
  async at(moment: string): Promise<void> {
    const time = new Date(`${moment}:00${moment < SUMMER_TIME ? '+01:00' : '+02:00'}`);
    if (!this.shown) return this.context.clock.install({ time });
    await this.context.clock.pauseAt(time);
    await this.context.clock.resume();
  }

  async openApp(): Promise<void> {
    this.shown = await this.context.newPage();
    await this.putRemindersAway();
    await this.page.goto('/');
  }

  async closeApp(): Promise<void> {
    await this.page.close();
  }

  press(name: string | RegExp): Promise<void> {
    return this.page.getByRole('button', { name, exact: true }).click();
  }

  tab(name: 'Today' | 'Cabinet' | 'Family'): Promise<void> {
    return this.page.getByRole('tab', { name, exact: true }).click();
  }

  back(): Promise<void> {
    return this.press('Back');
  }

  async pick(testId: string, value: string): Promise<void> {
    await this.page.getByTestId(testId).click();
    const input = this.page.locator('input[type=date], input[type=time]');
    await input.fill(value);
    await this.press('✓');
    await expect(input).toHaveCount(0);
  }

  lookAt(dateIso: string): Promise<void> {
    return this.page.getByTestId(`date-pager-${dateIso}`).click();
  }

  async lookAtToday(): Promise<void> {
    await this.tab('Today');
    await this.page.getByTestId('today-jump-btn').click();
  }

  /** Takes what the reminder is about, once it says all of this. */
  async takeFromReminder(...texts: string[]): Promise<void> {
    const reminder = this.reminder();
    await this.page.removeLocatorHandler(reminder);
    for (const text of texts) await expect(reminder).toContainText(text);
    await this.page.getByTestId('live-banner-take-btn').click();
    await expect(reminder).toBeHidden();
    await this.putRemindersAway();
  }

  /** Presses a button on the card that an intake has on Today. */
  async pressOnCard(medicine: string, time: string, name: string): Promise<void> {
    await this.card(medicine, time).getByRole('button', { name }).click();
  }

  async openIntake(medicine: string, time: string): Promise<void> {
    await this.card(medicine, time).getByRole('button').first().click();
  }

  async openCourseOf(medicine: string, time: string): Promise<void> {
    await this.openIntake(medicine, time);
    await this.page.getByText('Open course →').click();
  }

  private card(medicine: string, time: string) {
    return this.page
      .locator('[data-testid^=slot-card-]:not(button)')
      .filter({ hasText: medicine })
      .filter({ hasText: time });
  }

  private reminder() {
    return this.page.getByTestId('live-intake-banner-card');
  }

  /** A reminder that lies over what is to be pressed is closed first, as people do. */
  private putRemindersAway(): Promise<void> {
    return this.page.addLocatorHandler(this.reminder(), () =>
      this.page.getByTestId('live-banner-close-btn').click(),
    );
  }
}
