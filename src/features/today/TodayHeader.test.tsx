import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, test, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import type { AuthMode, SyncStatus } from '@/store/storeState';
import { TodayHeader, type TodayHeaderProps } from './TodayHeader';

beforeEach(() => void syncI18nLocale('en'));

function show(props: Partial<TodayHeaderProps> = {}) {
  return (
    <TodayHeader
      selectedDateIso="2026-10-07"
      today="2026-10-07"
      spaceName="Home"
      authMode="authenticated"
      syncStatus="synced"
      isSyncing={false}
      outboxCount={3}
      unreadCount={0}
      notificationsOpen={false}
      onPressSync={() => {}}
      onOpenNotifications={() => {}}
      {...props}
    />
  );
}

it.each<{ authMode: AuthMode; syncStatus: SyncStatus; label: string }>([
  { authMode: 'local-only', syncStatus: 'offline', label: 'Local' },
  { authMode: 'authenticated', syncStatus: 'idle', label: 'Synced' },
  { authMode: 'authenticated', syncStatus: 'syncing', label: 'Syncing…' },
  { authMode: 'authenticated', syncStatus: 'offline', label: 'Offline (3)' },
  { authMode: 'authenticated', syncStatus: 'conflict', label: '409' },
  { authMode: 'authenticated', syncStatus: 'auth_expired', label: 'Sign in' },
])('calls a family that is $authMode and $syncStatus "$label"', ({ label, ...state }) => {
  const onPressSync = vi.fn();
  render(show({ ...state, onPressSync }));
  fireEvent.click(screen.getByRole('button', { name: label }));
  expect(onPressSync).toHaveBeenCalledTimes(1);
});

test('the title is the chosen day, in the language of the moment', () => {
  const { rerender } = render(show());
  const title = screen.getByRole('heading');
  expect(title.textContent).toBe('Today, Oct 7');
  act(() => void syncI18nLocale('ru'));
  expect(title.textContent).toBe('Сегодня, 7 окт');
  rerender(show({ selectedDateIso: '2026-10-08' }));
  expect(title.textContent).toBe('8 окт');
});

test('the bell counts what is unread, up to nine', () => {
  const { rerender } = render(show());
  expect(screen.queryByTestId('today-notifications-badge')).toBeNull();
  rerender(show({ unreadCount: 9 }));
  expect(screen.getByTestId('today-notifications-badge').textContent).toBe('9');
  rerender(show({ unreadCount: 10 }));
  expect(screen.getByTestId('today-notifications-badge').textContent).toBe('9+');
  expect(screen.getByRole('button', { name: 'Notifications: 10' })).toBeTruthy();
});
