import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { calendar } from '@/platform/calendar';
import { share } from '@/platform/share';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { commitCalendarName, handleExportIcs, handleNativeCalendarSync } from './calendar/calendarActions';
import { prepareReport } from './doctorReport/prepareReport';
import { handleExportCsv, handleExportPdf, handleShareText } from './doctorReport/reportExports';
import { ALL_SECTIONS } from './doctorReport/reportModel';

const family = aSnapshot();
const report = prepareReport(family, {
  patient: aMember(),
  viewer: undefined,
  untilIso: '2026-03-20',
  days: 7,
  locale: 'en',
});
const showToast = vi.fn();
const unlockAchievement = vi.fn(async () => true);
const updateCalendarSettings = vi.fn(async () => {});
const shareFile = vi.spyOn(share, 'file');
const shareText = vi.spyOn(share, 'text');

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  vi.spyOn(console, 'warn').mockReturnValue();
  shareFile.mockResolvedValue();
  shareText.mockResolvedValue();
  syncI18nLocale('en');
  useKalvioStore.setState({ snapshot: family, showToast, unlockAchievement, updateCalendarSettings });
  return () => vi.runAllTimers();
});

const exports: [string, () => Promise<void>, string, string][] = [
  [
    'the printed report',
    () => handleExportPdf(report, ALL_SECTIONS),
    'Printable PDF report ready',
    'Could not open print dialog',
  ],
  ['the table', () => handleExportCsv(report, ALL_SECTIONS), 'CSV report ready', 'Could not save CSV'],
  [
    'the message',
    () => handleShareText(report, ALL_SECTIONS),
    'Text summary ready to share',
    'Summary prepared · Could not open share dialog',
  ],
  ['the calendar file', handleExportIcs, 'Calendar .ics file ready', 'Failed to export .ics'],
];

it.each(exports)('%s leaves once for a double press', async (_, start, done) => {
  await Promise.all([start(), start()]);
  await start();
  expect(shareFile.mock.calls.length + shareText.mock.calls.length).toBe(1);
  expect(showToast.mock.calls).toEqual([[done]]);
});

it.each(exports)('%s that could not leave is no success', async (_, start, _done, failed) => {
  shareFile.mockRejectedValue(new Error('full'));
  shareText.mockRejectedValue(new Error('busy'));
  await start();
  expect(showToast.mock.calls).toEqual([[failed]]);
  expect(unlockAchievement).not.toHaveBeenCalled();
});

it('the first report is an achievement, and its failure none of the report', async () => {
  unlockAchievement.mockRejectedValueOnce(new Error('disk'));
  await handleExportCsv(report, ALL_SECTIONS);
  expect(unlockAchievement).toHaveBeenCalledExactlyOnceWith('first_report_prepared');
  expect(showToast).toHaveBeenCalledExactlyOnceWith('CSV report ready');
});

it('a calendar that fails ends the synchronisation, and says so', async () => {
  vi.spyOn(calendar, 'listCalendars').mockRejectedValueOnce(new Error('busy'));
  const setIsSyncing = vi.fn();
  await handleNativeCalendarSync(setIsSyncing);
  expect(setIsSyncing.mock.calls).toEqual([[true], [false]]);
  expect(showToast.mock.calls).toEqual([['Could not complete the action']]);
});

it('a calendar is only named anew by a new name', () => {
  for (const name of ['', '  ', ` ${family.calendarSettings.targetCalendarName} `]) commitCalendarName(name);
  expect(updateCalendarSettings).not.toHaveBeenCalled();
  commitCalendarName(' Pets ');
  expect(updateCalendarSettings).toHaveBeenCalledExactlyOnceWith({ targetCalendarName: 'Pets' });
});
