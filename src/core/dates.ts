import { FULL_MONTH_NAMES, SHORT_MONTH_NAMES, SHORT_WEEKDAY_NAMES } from './dateNames';
import { appLanguageToLocale, LOCALE_META_BY_CODE, type LocaleCode } from './languages';
import { getActiveLocale } from './texts';

/**
 * Calendar dates are "YYYY-MM-DD", times of day "HH:mm", instants epoch milliseconds. Today and now
 * are the device's local ones. Arithmetic on whole days works on UTC midnights, where every day has 24
 * hours: no daylight-saving change can shift a date.
 */

const DAY_MS = 86_400_000;
export const MINUTES_PER_DAY = 1440;
const MIN_YEAR = 1900;
const MAX_YEAR = 2150;
/** What an invalid date reads as where a weekday is asked: 1 January 1970. */
const EPOCH_WEEKDAY = 4;

export interface IsoDateParts {
  year: number;
  /** 1 to 12. */
  month: number;
  day: number;
}

export interface SnoozeTarget {
  dateIso: string;
  timeHHmm: string;
  crossedMidnight: boolean;
}

/** Writes the whole part without its sign, with at least two digits. */
export function pad2(value: number): string {
  const whole = Math.trunc(Math.abs(value));
  return whole < 10 ? `0${whole}` : `${whole}`;
}

export function todayIso(instant: number | Date = Date.now()): string {
  const local = new Date(instant);
  return `${local.getFullYear()}-${pad2(local.getMonth() + 1)}-${pad2(local.getDate())}`;
}

export function nowTimeHHmm(instant: number | Date = Date.now()): string {
  const local = new Date(instant);
  return `${pad2(local.getHours())}:${pad2(local.getMinutes())}`;
}

/** Gives the instant of a local date and time, or the current one when the date is not valid. */
export function localDateTimeToEpochMs(dateIso: string, timeHHmm: string): number {
  const date = parseIsoDate(dateIso);
  if (!date) return Date.now();
  const [hour, minute] = splitTime(timeHHmm);
  return new Date(date.year, date.month - 1, date.day, hour, minute).getTime();
}

/** Dates and times come out of stored records, so whatever the type says, anything may stand there. */
export function parseIsoDate(text: string | null | undefined): IsoDateParts | null {
  const date = typeof text === 'string' ? text.trim() : '';
  if (!/^\d{4}-\d{2}-\d{2}$/.test(date)) return null;
  const year = Number(date.slice(0, 4));
  const month = Number(date.slice(5, 7));
  const day = Number(date.slice(8));
  if (year < MIN_YEAR || year > MAX_YEAR || month < 1 || month > 12) return null;
  if (day < 1 || day > daysInMonth(year, month)) return null;
  return { year, month, day };
}

export function isValidIsoDate(text: string | null | undefined): boolean {
  return parseIsoDate(text) !== null;
}

export function isValidHHmm(text: string | null | undefined): boolean {
  return typeof text === 'string' && /^([01]\d|2[0-3]):[0-5]\d$/.test(text.trim());
}

/** Gives the date's UTC midnight. 0 also stands for an invalid date: ask `parseIsoDate` to tell them apart. */
export function toUtcMs(dateIso: string): number {
  return utcMidnight(dateIso) ?? 0;
}

/** Counts from today when the date is not valid. */
export function addDays(dateIso: string, days: number): string {
  const base = utcMidnight(dateIso) ?? toUtcMs(todayIso());
  const date = new Date(base + days * DAY_MS);
  return `${date.getUTCFullYear()}-${pad2(date.getUTCMonth() + 1)}-${pad2(date.getUTCDate())}`;
}

export function daysBetween(fromIso: string, toIso: string): number {
  const from = utcMidnight(fromIso);
  const to = utcMidnight(toIso);
  return from === null || to === null ? 0 : Math.round((to - from) / DAY_MS);
}

/** 1 is Monday, 7 is Sunday. */
export function isoDayOfWeek(dateIso: string): number {
  const midnight = utcMidnight(dateIso);
  return midnight === null ? EPOCH_WEEKDAY : new Date(midnight).getUTCDay() || 7;
}

/** Gives the seven days, Monday first, of the week that holds the date. */
export function weekDatesAround(dateIso: string): string[] {
  const monday = addDays(dateIso, 1 - isoDayOfWeek(dateIso));
  return Array.from({ length: 7 }, (_, index) => addDays(monday, index));
}

/** Reads loosely: "25:70" is the last minute of the day, "9" is nine o'clock. */
export function timeToMinutes(timeHHmm: string): number {
  const [hour, minute] = splitTime(timeHHmm);
  return clamp(hour, 23) * 60 + clamp(minute, 59);
}

/** Wraps into one day, backwards too. */
export function minutesToTime(minutes: number): string {
  const ofDay = ((minutes % MINUTES_PER_DAY) + MINUTES_PER_DAY) % MINUTES_PER_DAY;
  return `${pad2(ofDay / 60)}:${pad2(ofDay % 60)}`;
}

export function addMinutesToTime(timeHHmm: string, minutes: number): string {
  return minutesToTime(timeToMinutes(timeHHmm) + minutes);
}

export function computeSnoozeTarget(dateIso: string, timeHHmm: string, minutes: number): SnoozeTarget {
  const total = timeToMinutes(timeHHmm) + Math.max(0, Math.round(minutes));
  const days = Math.floor(total / MINUTES_PER_DAY);
  return {
    dateIso: days === 0 ? dateIso : addDays(dateIso, days),
    timeHHmm: minutesToTime(total),
    crossedMidnight: days > 0,
  };
}

/*
 * The texts below take any form of a language ("BE", "be", "by", "be-BY"), and follow the current one when
 * it is absent or not ours.
 */

export function shortWeekdayLocalized(dateIso: string, language?: string | null): string {
  return shortWeekdayByIsoIndex(isoDayOfWeek(dateIso), language);
}

/** Takes 1 (Monday) to 7; anything else reads as Monday. */
export function shortWeekdayByIsoIndex(index: number, language?: string | null): string {
  const names = SHORT_WEEKDAY_NAMES[localeFor(language)];
  return names[index - 1] ?? names[0];
}

/** "Mar 5" or "5 мар"; an invalid date comes back as it is. */
export function formatShortDateLocalized(dateIso: string, language?: string | null): string {
  const date = parseIsoDate(dateIso);
  if (!date) return dateIso;
  const locale = localeFor(language);
  const month = SHORT_MONTH_NAMES[locale][date.month - 1];
  return isMonthFirst(locale) ? `${month} ${date.day}` : `${date.day} ${month}`;
}

/** "Mar 5, 2024" or "05.03.2024"; an invalid date comes back as it is. */
export function formatFullDateLocalized(dateIso: string, language?: string | null): string {
  const date = parseIsoDate(dateIso);
  if (!date) return dateIso;
  const locale = localeFor(language);
  return isMonthFirst(locale)
    ? `${SHORT_MONTH_NAMES[locale][date.month - 1]} ${date.day}, ${date.year}`
    : `${pad2(date.day)}.${pad2(date.month)}.${date.year}`;
}

/** Takes 0 for January, as `Date` does. */
export function formatMonthYearLocalized(year: number, monthIndex: number, language?: string | null): string {
  return `${FULL_MONTH_NAMES[localeFor(language)][monthIndex] ?? ''} ${year}`;
}

/** "07.2026", the way packs print their expiry date. */
export function formatExpiryMonthYear(dateIso: string | null | undefined): string | null {
  const date = parseIsoDate(dateIso);
  return date && `${pad2(date.month)}.${date.year}`;
}

function localeFor(language: string | null | undefined): LocaleCode {
  return appLanguageToLocale(language, getActiveLocale());
}

function isMonthFirst(locale: LocaleCode): boolean {
  return LOCALE_META_BY_CODE[locale].dateOrder === 'mdy';
}

/** Planning a family's week asks for the same few dates tens of thousands of times. */
const knownMidnights = new Map<string, number | null>();

function utcMidnight(dateIso: string): number | null {
  let midnight = knownMidnights.get(dateIso);
  if (midnight === undefined) {
    const date = parseIsoDate(dateIso);
    midnight = date && Date.UTC(date.year, date.month - 1, date.day);
    knownMidnights.set(dateIso, midnight);
  }
  return midnight;
}

function daysInMonth(year: number, month: number): number {
  if (month === 2) return year % 4 === 0 && (year % 100 !== 0 || year % 400 === 0) ? 29 : 28;
  return [4, 6, 9, 11].includes(month) ? 30 : 31;
}

function splitTime(timeHHmm: string): [hour: number, minute: number] {
  const [hour = '', minute = ''] = typeof timeHHmm === 'string' ? timeHHmm.split(':') : [];
  return [Number(hour), Number(minute)];
}

function clamp(value: number, max: number): number {
  return Math.min(Math.max(value, 0), max);
}
