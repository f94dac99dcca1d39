import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import type { FamilyMember } from '@/domain/records/member';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { MemberDetailScreen } from './MemberDetailScreen';

const route = vi.hoisted(() => ({ params: {} }));
vi.mock('expo-router', () => ({
  router: {},
  useLocalSearchParams: () => route.params,
  useNavigation: () => ({}),
}));

function open(member: Partial<FamilyMember>) {
  syncI18nLocale('en');
  const grandma = aMember({ id: 'grandma', name: 'Grandma', isCurrentUser: false, ...member });
  useKalvioStore.setState({
    authMode: 'local-only',
    snapshot: aSnapshot({ members: [aMember(), grandma] }),
  });
  route.params = { id: member.id ?? 'grandma' };
  render(<MemberDetailScreen />, { wrapper: PhoneWindow });
}
const warnings = () => screen.queryAllByText(/no phone reminds of their medicines/).length;

it.each<[string, Partial<FamilyMember>, number]>([
  ['Grandma without a device', { role: 'ADULT_NO_DEVICE', hasOwnDevice: false }, 1],
  ['Grandma, who has joined', { role: 'MEMBER_WITH_DEVICE', accountUserId: 'user_grandma' }, 0],
  ['the organizer himself', { id: 'member_anna' }, 0],
])('says before a change of role who will not be reminded any more: %s', (_, member, expected) => {
  open(member);
  expect(warnings()).toBe(0);
  fireEvent.click(screen.getByTestId('member-role'));
  expect(warnings()).toBe(expected);
});

it('says with an invitation that nobody is reminded until it is accepted', () => {
  open({ role: 'MEMBER_WITH_DEVICE' });
  fireEvent.click(screen.getByTestId('member-device'));
  expect(warnings()).toBe(1);
});
