// biome-ignore lint/style/noRestrictedImports: only the type, so that a new language cannot be forgotten here.
import type { LocaleCode } from '@/core/languages';
import notificationsBe from '@/texts/be/notifications.json';
import uiBe from '@/texts/be/ui.json';
import notificationsEn from '@/texts/en/notifications.json';
import uiEn from '@/texts/en/ui.json';
import notificationsKk from '@/texts/kk/notifications.json';
import uiKk from '@/texts/kk/ui.json';
import notificationsRu from '@/texts/ru/notifications.json';
import uiRu from '@/texts/ru/ui.json';

// The module outlives the app's translation runtime, so it reads the same texts by itself.

const CATALOGUES = {
  ru: { notifications: notificationsRu, ui: uiRu },
  en: { notifications: notificationsEn, ui: uiEn },
  be: { notifications: notificationsBe, ui: uiBe },
  kk: { notifications: notificationsKk, ui: uiKk },
} satisfies Record<LocaleCode, object>;

export type PageLocale = keyof typeof CATALOGUES;

export function isPageLocale(locale: string): locale is PageLocale {
  return Object.hasOwn(CATALOGUES, locale);
}

export interface AlarmWords {
  medName: string;
  dose: string;
  member: string;
  meal: string;
  time: string;
  mins: number;
}

export type AlarmKind = 'pre' | 'primary' | 'repeat_1';

type PlannerText = keyof (typeof notificationsEn)['planner'];

/** Title and body of an intake's alarm: as the app words them, or masked without names. */
const TEXT_NAMES: Record<AlarmKind, Record<'full' | 'masked', [PlannerText, PlannerText]>> = {
  pre: {
    full: ['preIntakeTitle', 'preIntakeBody'],
    masked: ['preMaskedIntakeTitle', 'preMaskedBody'],
  },
  primary: {
    full: ['intakeTitle', 'intakeBody'],
    masked: ['maskedIntakeTitle', 'maskedIntakeBody'],
  },
  repeat_1: {
    full: ['intakeTitle', 'intakeRepeatBody'],
    masked: ['maskedIntakeTitle', 'maskedIntakeRepeatBody'],
  },
};

export function alarmTexts(locale: PageLocale, kind: AlarmKind, isMasked: boolean, words: AlarmWords) {
  const [title, body] = TEXT_NAMES[kind][isMasked ? 'masked' : 'full'];
  const { planner } = CATALOGUES[locale].notifications;
  return {
    title: fill(planner[title], words),
    body: fill(planner[body], words),
    /** An advance reminder says in place of the name that it is one. */
    medicationName:
      kind === 'pre' ? fill(planner.preMedicationName, { ...words, name: words.medName }) : words.medName,
  };
}

/** What stands on the buttons of a notification. */
export function actionTexts(locale: PageLocale) {
  const { intakeActions, liveBanner } = CATALOGUES[locale].ui;
  return { take: intakeActions.take, snooze: `${intakeActions.snooze} ${liveBanner.snooze15m}` };
}

function fill(text: string, words: AlarmWords & { name?: string }): string {
  const values = new Map<string, unknown>(Object.entries(words));
  return text.replace(/{{(\w+)}}/g, (_, name) => String(values.get(name) ?? ''));
}
