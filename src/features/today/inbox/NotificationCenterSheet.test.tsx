/*
 * Renders the notification sheet inside a phone window and checks its filters and the
 * acknowledging of reminders. Two further tests need no rendering: they call the placement and the
 * choice of icon directly. Items come from anItem and the sheet from show, so each test names only
 * the fields and props it is about.
 */
import { act, fireEvent, render, screen, within } from '@testing-library/react';
import { beforeEach, expect, it, test, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import type { InboxItem } from '@/notifications/types';
import { inboxItemIcon } from './inboxItemLook';
import { placeInbox } from './inboxPlacement';
import { NotificationCenterSheet, type NotificationCenterSheetProps } from './NotificationCenterSheet';

// The tests look elements up by their English texts.
beforeEach(() => void syncI18nLocale('en'));

/**
 * Without other fields this is an unread system item that has just come in. The given fields are
 * spread last and win.
 */
function anItem(fields: Partial<InboxItem>): InboxItem {
  return {
    id: 'item',
    category: 'SYSTEM',
    severity: 'info',
    title: 'Title',
    body: '',
    createdAtMs: Date.now(),
    read: false,
    source: 'received_log',
    ...fields,
  };
}

/**
 * Returns the element instead of rendering it, so that one test can pass it to rerender as well.
 * unreadCount is derived from the items unless a test gives its own.
 */
function show(props: Partial<NotificationCenterSheetProps>) {
  const { items = [] } = props;
  return (
    <PhoneWindow>
      <NotificationCenterSheet
        visible
        items={items}
        unreadCount={items.filter((item) => !item.read).length}
        hasLocalLog={false}
        onClose={() => {}}
        onPressItem={() => {}}
        onAckFamilyReminder={() => {}}
        onMarkAllRead={() => {}}
        onClearLog={() => {}}
        {...props}
      />
    </PhoneWindow>
  );
}

const tab = (name: string) => screen.getByRole('tab', { name });

test('filters by category, counts what is unread in each, and begins anew at each opening', () => {
  // Ten unread items are one more than the tab can show as a plain number. The read one dates from
  // the start of 1970, which puts it under "Earlier", and being read it adds no number to its tab.
  const items = [
    ...Array.from({ length: 10 }, (_, index) => anItem({ id: `family${index}`, category: 'FAMILY' })),
    anItem({ id: 'old', category: 'CABINET', title: 'Aspirin', read: true, createdAtMs: 0 }),
  ];
  const { rerender } = render(show({ items }));
  expect(screen.getAllByRole('tab').map((each) => each.textContent)).toEqual([
    'All',
    'Intakes',
    'Family9+',
    'Cabinet',
    'System',
  ]);

  fireEvent.click(tab('Cabinet'));
  expect(screen.getByRole('heading', { name: 'Earlier' })).toBeTruthy();
  expect(screen.queryByRole('heading', { name: 'New' })).toBeNull();
  fireEvent.click(tab('System'));
  expect(screen.getByText('Nothing in this category')).toBeTruthy();

  // Closing while System is chosen and opening again must lead back to All. The empty list then
  // gets the text for an empty inbox, not the one for an empty category.
  rerender(show({ items, visible: false }));
  rerender(show({ items: [] }));
  expect(tab('All').getAttribute('aria-selected')).toBe('true');
  expect(screen.getByText('No notifications yet')).toBeTruthy();
});

test('a reminder is acknowledged beside its row, and the button waits for the answer', async () => {
  // Keeps the resolver of each promise, in the order of the calls, so that the test decides when
  // an acknowledgement is answered.
  const answers: Array<() => void> = [];
  const onAckFamilyReminder = vi.fn(() => new Promise<void>((resolve) => answers.push(resolve)));
  const onPressItem = vi.fn();
  const items = ['one', 'two'].map((id) =>
    anItem({
      id,
      category: 'FAMILY',
      title: id,
      body: 'Take it',
      familyReminderId: id,
      actionLabel: 'Got it',
    }),
  );
  render(show({ items, onAckFamilyReminder, onPressItem }));
  const acknowledge = (id: string) =>
    within(screen.getByTestId(`inbox-item-${id}`)).getByRole('button', { name: /Acknowledge|Saving…/ });

  fireEvent.click(acknowledge('one'));
  expect(acknowledge('one').textContent).toBe('Saving…');
  // This click meets a busy button and must do nothing: the calls below hold 'one' only once.
  fireEvent.click(acknowledge('one'));
  fireEvent.click(acknowledge('two'));
  expect(onAckFamilyReminder.mock.calls).toEqual([['one'], ['two']]);
  expect(onPressItem).not.toHaveBeenCalled();

  // Answers the first alone. 'two' must still be waiting, so each row has to be tracked by itself.
  await act(async () => answers[0]());
  expect(acknowledge('two').textContent).toBe('Saving…');
  await act(async () => answers[1]());
  // The items passed in are still unread, so the button returns to its first label instead of
  // vanishing.
  expect(acknowledge('two').textContent).toBe('Acknowledge');

  fireEvent.click(screen.getByRole('button', { name: 'one. Take it' }));
  expect(onPressItem).toHaveBeenCalledWith(items[0]);
});

test('from 820 pixels on it is a panel, which never outgrows the window', () => {
  const insets = { top: 20, bottom: 30 };
  // The greatest height is 84 percent of the window here: 840 of 1000.
  expect(placeInbox({ width: 819, height: 1000, insets })).toEqual({
    isPanel: false,
    width: 819,
    maxHeight: 840,
    top: 86,
    innerSpaceBelow: 42,
  });
  // 84 percent of 500 would be 420, but 500 less 86 at the top and the inset of 30 at the bottom
  // leaves 384, and the smaller number holds.
  expect(placeInbox({ width: 820, height: 500, insets })).toMatchObject({
    isPanel: true,
    width: 430,
    maxHeight: 384,
  });
  // Here 84 percent of 380 is 319.2; the comparison is approximate because of floating point.
  expect(placeInbox({ width: 360, height: 380, insets }).maxHeight).toBeCloseTo(319.2);
});

// The care event must win over the category INTAKE. The last three cases are all of the category
// SYSTEM, filled in by anItem, so only the route or the id sets the first two of them apart from
// the plain bell case.
it.each<{ item: Partial<InboxItem>; icon: string }>([
  { item: { category: 'FAMILY' }, icon: 'nav-family' },
  { item: { category: 'INTAKE' }, icon: 'nav-schedule' },
  { item: { category: 'INTAKE', careEventId: 'event' }, icon: 'fam-care-event' },
  { item: { actionRoute: { pathname: '/profile/updates' } }, icon: 'sys-ota' },
  { item: { id: 'sys:perm:notifications' }, icon: 'sys-security' },
  { item: {}, icon: 'nav-notifications' },
])('shows $icon for $item', ({ item, icon }) => {
  expect(inboxItemIcon(anItem(item))).toBe(icon);
});
