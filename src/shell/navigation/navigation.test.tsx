/*
 * Checks the shell at three window widths within one render, then the path lookup by itself.
 * Resizing the mounted shell, instead of rendering it anew for each width, also proves that the
 * content survives the change of navigation.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { AdaptiveAppShell } from './AdaptiveAppShell';
import { activeDestination } from './destinations';

/**
 * The width is defined by hand on the root element, and configurable lets the next call define it
 * again. The event runs inside act, so that the new layout is rendered before the next
 * expectation.
 */
function resize(width: number) {
  Object.defineProperty(document.documentElement, 'clientWidth', { value: width, configurable: true });
  act(() => void window.dispatchEvent(new Event('resize')));
}

it('offers the tabs below the content of a phone, and all destinations beside that of a wider window', () => {
  const select = vi.fn();
  resize(599);
  render(
    <PhoneWindow>
      <AdaptiveAppShell activeTab="cabinet" onSelectTab={select}>
        <input aria-label="search" />
      </AdaptiveAppShell>
    </PhoneWindow>,
  );
  // A function, because the tabs are other elements after each resize.
  const labels = () => screen.getAllByRole('tab').map((tab) => tab.getAttribute('aria-label'));
  // Kept for the comparison with toBe further down, which passes only for the very same element: a
  // remounted input would fail.
  const content = screen.getByLabelText('search');
  expect(labels()).toEqual(['Today', 'Cabinet', 'Family', 'Profile']);

  resize(600);
  expect(labels()).toEqual(['Today', 'Cabinet', 'Family', 'History', 'Calendar', 'Profile']);
  expect(screen.queryByText('Orvane')).toBeNull();
  resize(1025);
  expect(screen.getByText('Orvane')).toBeTruthy();
  expect(screen.getByRole('tab', { selected: true }).getAttribute('aria-label')).toBe('Cabinet');
  expect(screen.getByLabelText('search')).toBe(content);

  fireEvent.click(screen.getByRole('tab', { name: 'History' }));
  expect(select).toHaveBeenCalledWith('history');
});

// The last path contains none of the marked keys and so falls back to today.
it.each([
  ['/today', 'today'],
  ['/cabinet/shopping', 'cabinet'],
  ['/family/pet/p1', 'family'],
  ['/profile', 'profile'],
  ['/course/new', 'today'],
])('marks for %s the destination %s', (pathname, key) => {
  expect(activeDestination(pathname)).toBe(key);
});
