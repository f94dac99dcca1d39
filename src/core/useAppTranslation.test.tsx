/*
 * Renders small components to check that the translation and clock hooks redraw them when the
 * language or the minute changes, without new props. Both hang on module-wide state: the current
 * language, which is reset before each test, and one shared timer.
 */
import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from './texts';
import { useAppTranslation, useL } from './useAppTranslation';
import { useNowTimeHHmm, useTodayIso } from './useClock';

beforeEach(() => {
  syncI18nLocale('en');
});

afterEach(() => {
  vi.useRealTimers();
});

function Greeting() {
  const { t, language, isEn } = useAppTranslation('platform');
  const { L } = useL();
  return (
    <Text>
      {[
        t('defaults.you', { ns: 'common' }),
        t('api.noConnection') !== '',
        language,
        isEn,
        L('два', 'two'),
      ].join(' ')}
    </Text>
  );
}

it('redraws components in the new language', () => {
  render(<Greeting />);
  expect(screen.getByText('You true EN true two')).toBeTruthy();
  act(() => void syncI18nLocale('KK'));
  expect(screen.getByText('Сіз true KK false two')).toBeTruthy();
  act(() => void syncI18nLocale('RU'));
  expect(screen.getByText('Вы true RU false два')).toBeTruthy();
});

function Clock() {
  return <Text>{`${useTodayIso()} ${useNowTimeHHmm()}`}</Text>;
}

it('redraws components when the minute and the day end', () => {
  // The fake clock must be in place before rendering, because mounting starts the timer. From
  // 23:58:40 the first wait is 20 seconds, the next 60.
  vi.useFakeTimers({ now: new Date(2024, 11, 31, 23, 58, 40) });
  const { unmount } = render(<Clock />);
  act(() => void vi.advanceTimersByTime(20_000));
  expect(screen.getByText('2024-12-31 23:59')).toBeTruthy();
  act(() => void vi.advanceTimersByTime(60_000));
  expect(screen.getByText('2025-01-01 00:00')).toBeTruthy();
  unmount();
  // With its last listener gone, the clock stops its timer.
  expect(vi.getTimerCount()).toBe(0);
});
