import { router } from 'expo-router';
import { useKalvioStore } from '@/store/useKalvioStore';
import { inviteToOpen } from './waitingInvite';

/** Where a known user begins, and where every sign-in leads: to the invitation that waits, else to Today. */
export function navigatePostAuth(): void {
  const token = inviteToOpen(useKalvioStore.getState());
  if (token) router.replace({ pathname: '/invite/[token]', params: { token } });
  else router.dismissTo('/(tabs)/today');
}
