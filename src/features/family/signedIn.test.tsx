import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { todayIso } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { FamilyOverview } from '@/data/server/types';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import type { CareEvent } from '@/domain/records/care';
import { aSession } from '@/store/testing/aSession';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { FamilyScreen } from './FamilyScreen';
import { FamilySettingsScreen } from './FamilySettingsScreen';

const navigation = vi.hoisted(() => ({ isFocused: true }));
vi.mock('expo-router', () => ({ router: {}, useIsFocused: () => navigation.isFocused }));

const overview: FamilyOverview = {
  group: { id: 'g', name: 'The Kowalskis', ownerUserId: 'user_anna' },
  members: [
    { userId: 'user_anna', email: 'anna@example.com', displayName: 'Anna', role: 'MEMBER' },
    { userId: 'user_boris', email: 'boris@example.com', displayName: 'Boris', role: 'MEMBER' },
  ],
  activeInvites: [{ token: 'FAM-1', role: 'HELPER', inviteUrl: 'https://x', expiresAtEpochMs: 0 }],
  unreadReminders: [
    {
      id: 'nudge',
      fromDisplayName: 'Boris',
      targetMemberName: 'Anna',
      medicationName: 'Zinc',
      createdAtEpochMs: 0,
    },
  ],
};
const getFamilyOverview = vi.spyOn(kalvioApi, 'getFamilyOverview');
const transferFamilyOrganizer = vi.spyOn(kalvioApi, 'transferFamilyOrganizer');
const nothing = async () => {};
const syncNow = vi.fn(nothing);

const settle = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  vi.clearAllMocks();
  syncI18nLocale('en');
  navigation.isFocused = true;
  getFamilyOverview.mockResolvedValue({ ok: true, status: 200, data: overview });
  useKalvioStore.setState({
    authMode: 'authenticated',
    session: aSession(),
    snapshot: aSnapshot({ members: [aMember({ accountUserId: 'user_anna' })] }),
    outbox: [],
    syncNow,
    reconcileCloudFamilyMembers: async () => true,
    unlockAchievement: async () => true,
  });
});
afterEach(() => void vi.useRealTimers());

it('the tab asks the server when it is shown, and again after six seconds at the earliest', async () => {
  const { rerender } = render(<FamilyScreen />, { wrapper: PhoneWindow });
  const comeBackAfter = async (ms: number) => {
    navigation.isFocused = false;
    rerender(<FamilyScreen />);
    await settle(ms);
    navigation.isFocused = true;
    rerender(<FamilyScreen />);
    await settle();
    return [syncNow.mock.calls.length, getFamilyOverview.mock.calls.length];
  };
  await settle();
  expect(screen.getByText('FAM-1')).toBeTruthy();
  expect(screen.getByText('Anna: Zinc')).toBeTruthy();
  expect(await comeBackAfter(5000)).toEqual([1, 1]);
  expect(await comeBackAfter(2000)).toEqual([2, 2]);

  // The next user must not see the codes of the last one's family.
  act(() => useKalvioStore.setState({ authMode: 'local-only', session: null }));
  expect(screen.queryByText('FAM-1')).toBeNull();
  expect(screen.queryByTestId('family-transfer-btn')).toBeNull();
});

it('says of nobody that he takes nothing before the family has arrived', async () => {
  useKalvioStore.setState({ lastSyncedMs: null });
  render(<FamilyScreen />, { wrapper: PhoneWindow });
  await settle();
  expect(screen.queryByText('No intakes scheduled today')).toBeNull();
  act(() => useKalvioStore.setState({ lastSyncedMs: Date.now() }));
  expect(screen.getByText('No intakes scheduled today')).toBeTruthy();
});

it('a refused transfer leaves the sheet as it was filled in, one that succeeds closes it', async () => {
  render(<FamilyScreen />, { wrapper: PhoneWindow });
  await settle();
  fireEvent.click(screen.getByTestId('family-transfer-btn'));
  const email = screen.getByTestId('transfer-email');
  fireEvent.change(email, { target: { value: 'Boris@Example.com' } });
  const submit = async () => {
    fireEvent.click(screen.getByTestId('transfer-submit'));
    fireEvent.click(screen.getByTestId('transfer-submit'));
    await settle();
  };

  transferFamilyOrganizer.mockResolvedValue({ ok: false, kind: 'network', message: 'Not a member' });
  await submit();
  expect(transferFamilyOrganizer.mock.calls).toEqual([['access-1', { targetEmail: 'boris@example.com' }]]);
  expect(email).toHaveProperty('value', 'Boris@Example.com');
  expect(screen.getAllByText('Not a member')).toHaveLength(2);

  transferFamilyOrganizer.mockResolvedValue({ ok: true, status: 200, data: overview });
  await submit();
  expect(screen.queryByTestId('transfer-email')).toBeNull();
  expect(useKalvioStore.getState().toastMessage).toBe('Organizer role transferred successfully');
});

it("the server's word on who is the organizer decides what the settings let him change", async () => {
  const group = { ...overview.group, ownerUserId: 'user_boris' };
  getFamilyOverview.mockResolvedValue({ ok: true, status: 200, data: { ...overview, group } });
  render(<FamilySettingsScreen />, { wrapper: PhoneWindow });
  const isDisabled = (id: string) => screen.getByTestId(id).getAttribute('aria-disabled') === 'true';
  expect(isDisabled('family-space-name')).toBe(false);
  await settle();
  expect(screen.getByText('Family settings (view only)')).toBeTruthy();
  expect(isDisabled('family-space-name')).toBe(true);
  expect(screen.getByText('Only organizer can rename')).toBeTruthy();
  expect(isDisabled('family-members')).toBe(false);
  expect(screen.queryByTestId('family-create-invite')).toBeNull();
  expect(screen.queryByTestId('family-transfer')).toBeNull();
  expect(screen.getByTestId('family-leave')).toBeTruthy();
});

it('names the visits that stay behind before the user leaves, and nothing where nothing does', async () => {
  const group = { ...overview.group, ownerUserId: 'user_boris' };
  getFamilyOverview.mockResolvedValue({ ok: true, status: 200, data: { ...overview, group } });
  render(<FamilySettingsScreen />, { wrapper: PhoneWindow });
  await settle();
  fireEvent.click(screen.getByTestId('family-leave'));
  expect(screen.getByText(/^Your own courses stay with you/).textContent).not.toContain('remind');

  const visit: CareEvent = {
    id: 'visit',
    type: 'DOCTOR_VISIT',
    title: 'Dentist',
    memberId: 'member_anna',
    responsibleId: '',
    dateIso: todayIso(),
    timeIso: '09:00',
    repeatDays: null,
    status: 'SCHEDULED',
    updatedAtEpochMs: 0,
  };
  act(() => useKalvioStore.setState(({ snapshot }) => ({ snapshot: { ...snapshot, careEvents: [visit] } })));
  expect(screen.getByText(/^Your own courses stay with you/).textContent).toMatch(/:\n\nAnna: Dentist$/);
});
