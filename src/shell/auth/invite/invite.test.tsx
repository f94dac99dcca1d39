import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { kalvioApi } from '@/data/server/kalvioApi';
import type { ApiFailure } from '@/data/server/types';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { createOutboxMutation } from '@/store/saving/persistenceQueue';
import { mutationOf } from '@/store/storeHelpers';
import type { InviteAcceptance } from '@/store/storeState';
import { aSession } from '@/store/testing/aSession';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { FamilyInviteScreen } from '../FamilyInviteScreen';
import { inviteToOpen } from '../waitingInvite';

const navigation = vi.hoisted(() => ({
  token: undefined as string | string[] | undefined,
  isFocused: true,
  router: { canGoBack: () => false, back: vi.fn(), replace: vi.fn(), dismissTo: vi.fn() },
}));
vi.mock('expo-router', async () => {
  const { useEffect } = await import('react');
  return {
    router: navigation.router,
    useLocalSearchParams: () => ({ token: navigation.token }),
    useFocusEffect: (effect: () => void) =>
      useEffect(() => {
        if (navigation.isFocused) effect();
      }),
  };
});
const { router } = navigation;

const preview = { groupName: 'The Kowalskis', organizerName: 'Ben', role: ' helper' };
const refused = (status: number, code = ''): ApiFailure => ({
  ok: false,
  kind: 'server',
  status,
  code,
  message: 'No',
});
const previewFamilyInvite = vi.spyOn(kalvioApi, 'previewFamilyInvite');
const acceptFamilyInvite = vi.fn<(token: string) => Promise<InviteAcceptance>>();
const showToast = vi.fn();

const settle = () => act(() => vi.advanceTimersByTimeAsync(0));
const press = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }));
  await settle();
};
const type = async (text: string) => {
  fireEvent.change(screen.getByTestId('invite-code-input'), { target: { value: text } });
  await settle();
};
async function open(token?: string | string[]) {
  navigation.token = token;
  const page = render(<FamilyInviteScreen />, { wrapper: PhoneWindow });
  await settle();
  return page;
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.clearAllMocks();
  navigation.isFocused = true;
  syncI18nLocale('en');
  previewFamilyInvite.mockResolvedValue({ ok: true, status: 200, data: preview });
  useKalvioStore.setState({
    authMode: 'authenticated',
    session: aSession(),
    pendingInviteToken: 'FAM-1',
    snapshot: aSnapshot({ spaceName: 'Home' }),
    outbox: [],
    acceptFamilyInvite,
    showToast,
  });
});
afterEach(() => void vi.useRealTimers());

it('shows whose family a code leads into, and joins it once', async () => {
  let answer = (_: InviteAcceptance) => {};
  acceptFamilyInvite.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const { container, rerender } = await open();
  expect(previewFamilyInvite).not.toHaveBeenCalled();
  expect(container.textContent).toContain('Family Space');
  await type('https://kalvio.example/join/fam-2');
  expect(previewFamilyInvite.mock.calls).toEqual([['FAM-2', 'access-1']]);
  for (const text of [
    'The Kowalskis',
    'Invited by: Ben',
    'Family Helper',
    'https://kalvio.example/join/FAM-2',
  ]) {
    expect(container.textContent).toContain(text);
  }
  const accept = screen.getByTestId('invite-accept-btn');
  fireEvent.click(accept);
  fireEvent.click(accept);
  await settle();
  fireEvent.click(accept);
  expect(acceptFamilyInvite.mock.calls).toEqual([['FAM-2']]);

  const overview = { group: { id: 'g', name: 'The Kowalskis', ownerUserId: 'u' }, members: [] };
  // The notification of an intake has been tapped meanwhile.
  navigation.isFocused = false;
  answer({ ok: true, groupName: 'The Kowalskis', member: aMember({ name: 'Anna' }), overview });
  await settle();
  expect(showToast).toHaveBeenCalledExactlyOnceWith('Joined “The Kowalskis” as Anna');
  expect(router.dismissTo).not.toHaveBeenCalled();
  navigation.isFocused = true;
  rerender(<FamilyInviteScreen />);
  expect(router.dismissTo).toHaveBeenCalledExactlyOnceWith('/(tabs)/family');
});

it('joins without changes that could not be sent only when the user gives them up', async () => {
  const outbox = [createOutboxMutation(mutationOf('medication', 'course_1', 'CREATE'))];
  useKalvioStore.setState({ outbox, syncStatus: 'error', syncNow: async () => {} });
  acceptFamilyInvite.mockResolvedValue({ ok: false, message: 'No connection' });
  await open('FAM-1');

  await press('Accept invitation');
  expect(screen.getByText(/If you join now, they will be lost/)).toBeTruthy();
  await press('Cancel');
  await press('Accept invitation');
  expect(acceptFamilyInvite).not.toHaveBeenCalled();

  await press('Join anyway');
  expect(acceptFamilyInvite).toHaveBeenCalledExactlyOnceWith('FAM-1');
});

it('names what stays behind without reminders before it joins', async () => {
  const mia = aMember({ id: 'mia', name: 'Mia', role: 'CHILD_NO_DEVICE', isCurrentUser: false });
  const dad = aMember({ id: 'dad', name: 'Dad', accountUserId: 'user_dad', isCurrentUser: false });
  const course = { name: 'Iron', memberId: 'mia', endDateIso: null };
  useKalvioStore.setState({
    snapshot: aSnapshot({
      members: [aMember({ accountUserId: 'user_anna' }), mia, dad],
      medications: [
        aCourse({ name: 'Heart pills' }),
        aCourse(course),
        aCourse({ ...course, name: 'Syrup', endDateIso: '2025-03-05' }),
        aCourse({ ...course, name: 'His own affair', memberId: 'dad' }),
      ],
    }),
  });
  acceptFamilyInvite.mockResolvedValue({ ok: false, message: 'No connection' });
  await open('FAM-1');
  await press('Accept invitation');
  expect(screen.getByText(/not remind you/).textContent).toMatch(/:\n\nMia: Iron$/);
  await press('Cancel');
  expect(acceptFamilyInvite).not.toHaveBeenCalled();
  await press('Accept invitation');
  await press('Join anyway');
  expect(acceptFamilyInvite).toHaveBeenCalledOnce();
});

it('forgets the answer to a code that has been typed over', async () => {
  const answers: ((answer: Awaited<ReturnType<typeof kalvioApi.previewFamilyInvite>>) => void)[] = [];
  previewFamilyInvite.mockImplementation(() => new Promise((resolve) => void answers.push(resolve)));
  const { container } = await open('FAM-1');
  await type('FAM-12');
  answers[1]?.({ ok: true, status: 200, data: preview });
  answers[0]?.(refused(410));
  await settle();
  expect(container.textContent).toContain('The Kowalskis');
});

it.each([
  [refused(410), 'Invitation link expired'],
  [refused(409, 'INVITE_ALREADY_USED'), 'Invitation already used'],
  [refused(404), 'Invite code not found.'],
  [refused(409), 'Family Space'],
  [{ ok: false, kind: 'network', message: 'No connection' } as const, 'Family Space'],
])('says of a code what there is to say: %j', async (answer, text) => {
  previewFamilyInvite.mockResolvedValue(answer);
  const { container } = await open('fam-1');
  expect(container.textContent).toContain(text);
  expect(container.textContent).not.toContain('No connection');
});

it.each([
  [{ status: 409, code: 'ORGANIZER_TRANSFER_REQUIRED' }, 'You currently organize “Home”'],
  [{ status: 409 }, 'Invitation already used'],
  [{ status: 400, code: 'INVITE_EXPIRED' }, 'Invitation link expired'],
  [{ status: 401 }, 'Please sign in'],
])('says why the family could not be joined: %j', async (failure, text) => {
  acceptFamilyInvite.mockResolvedValue({ ok: false, message: 'Please sign in', ...failure });
  const { container } = await open('fam-1');
  await press('Accept invitation');
  expect(container.textContent).toContain(text);
  // A renewed session asks for the preview again, which knows less.
  act(() => useKalvioStore.setState({ session: aSession({ accessToken: 'access-2' }) }));
  await settle();
  expect(previewFamilyInvite).toHaveBeenCalledTimes(2);
  expect(container.textContent).toContain(text);
});

it('a refused code gives way to another', async () => {
  previewFamilyInvite.mockResolvedValue(refused(410));
  await open(['FAM-1', 'FAM-2']);
  await type('FAM-1');
  await press('Enter another code');
  const field = screen.getByTestId<HTMLInputElement>('invite-code-input');
  expect(field.value).toBe('');
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(screen.getByText(/Enter an invite code like/)).toBeTruthy();
});

it('declining is remembered for this run when signed in, and for good when not', async () => {
  const state = useKalvioStore.getState;
  await open('FAM-1');
  await press('Decline');
  expect([state().pendingInviteToken, inviteToOpen(state())]).toEqual(['FAM-1', null]);
  expect(router.replace).toHaveBeenLastCalledWith('/(tabs)/family');
});

it.each([
  ['unauthenticated', '/(auth)/welcome'],
  ['local-only', '/(tabs)/family'],
] as const)('without an account (%s) signing in comes first', async (authMode, wayBack) => {
  const state = useKalvioStore.getState;
  useKalvioStore.setState({ authMode, session: null });
  const { unmount } = await open('FAM-3');
  expect(previewFamilyInvite).toHaveBeenCalledWith('FAM-3', undefined);
  await press('Sign in & accept');
  expect(inviteToOpen(state())).toBe('FAM-3');
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/(auth)/welcome');
  unmount();

  await open('FAM-3');
  await press('Decline');
  expect(state().pendingInviteToken).toBeNull();
  expect(router.replace).toHaveBeenLastCalledWith(wayBack);
});
