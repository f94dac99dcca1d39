import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { Banner } from './Banner';
import { Card, type CardTone } from './Card';
import { ErrorState } from './ErrorState';
import { OfflineBanner } from './OfflineBanner';
import { SegmentedTabs } from './SegmentedTabs';
import { ToastSnackbar } from './ToastSnackbar';

beforeEach(() => void syncI18nLocale('en'));

it.each<[CardTone, string]>([
  ['lowest', '1px'],
  ['container', '1px'],
  ['primarySoft', '1px'],
  ['primaryContainer', '0px'],
])('a card of tone %s has a border of %s, and takes the caller’s spacing', (tone, border) => {
  render(<Card tone={tone} style={{ padding: 3 }} testID="card" />);
  const style = getComputedStyle(screen.getByTestId('card'));
  expect(style.borderBottomWidth).toBe(border);
  expect(style.paddingLeft).toBe('3px');
});

describe('notices', () => {
  it('show an action only together with what it does', () => {
    const onAction = vi.fn();
    const { rerender } = render(<Banner title="Update" actionLabel="Install" />);
    expect(screen.queryByRole('button')).toBeNull();
    rerender(<Banner title="Update" onAction={onAction} />);
    expect(screen.queryByRole('button')).toBeNull();
    rerender(<Banner title="Update" actionLabel="Install" onAction={onAction} />);
    fireEvent.click(screen.getByRole('button', { name: 'Install' }));
    expect(onAction).toHaveBeenCalledExactlyOnceWith();
  });

  it('tell how many changes wait while offline', () => {
    const { rerender } = render(<OfflineBanner pendingCount={3} onRetry={() => {}} />);
    expect(screen.getByRole('alert').textContent).toContain('queued: 3');
    expect(screen.getByRole('button', { name: 'Retry' })).toBeTruthy();
    rerender(<OfflineBanner pendingCount={0} />);
    expect(screen.getByRole('alert').textContent).toContain('local copy');
    expect(screen.queryByRole('button')).toBeNull();
  });

  it('name an error that has no title', () => {
    render(<ErrorState message="No answer" />);
    expect(screen.getByText('Could not complete the action')).toBeTruthy();
    expect(screen.queryByRole('button')).toBeNull();
  });
});

it('SegmentedTabs reports every press, and moves only with its caller', () => {
  const onSelect = vi.fn();
  const items = [
    { key: 'barcode', label: 'Barcode' },
    { key: 'photo', label: 'Photo' },
  ];
  render(<SegmentedTabs items={items} activeKey="barcode" onSelect={onSelect} />);
  fireEvent.click(screen.getByRole('tab', { name: 'Photo' }));
  fireEvent.click(screen.getByRole('tab', { name: 'Barcode' }));
  fireEvent.keyDown(screen.getByRole('tab', { name: 'Photo' }), { key: ' ' });
  expect(onSelect.mock.calls).toEqual([['photo'], ['barcode'], ['photo']]);
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Barcode');
});

it('ToastSnackbar has a screen reader wait for its message, and offers to undo', () => {
  const onAction = vi.fn();
  const { rerender } = render(<ToastSnackbar message="" />);
  const region = screen.getByRole('status');
  expect(region.textContent).toBe('');
  rerender(<ToastSnackbar message="Taken" actionLabel="Undo" onAction={onAction} />);
  // The same bar tells of refusals.
  expect(screen.queryByTestId('kalvio-icon-status-taken')).toBeNull();
  expect(region.textContent).toContain('Taken');
  fireEvent.click(screen.getByRole('button', { name: 'Undo' }));
  expect(onAction).toHaveBeenCalledTimes(1);
});
