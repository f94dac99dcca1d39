import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { useCareEventForm } from './useCareEventForm';

const router = vi.hoisted(() => ({ canGoBack: () => true, back: vi.fn() }));
vi.mock('expo-router', () => ({ router, useNavigation: () => ({ isFocused: () => true }) }));

it('the form is left after a refusal, whose reason stays', async () => {
  const self = aMember({ role: 'MEMBER_WITH_DEVICE' });
  const mila = aMember({ id: 'mila', role: 'CHILD_NO_DEVICE', hasOwnDevice: false, isCurrentUser: false });
  useKalvioStore.setState({ snapshot: aSnapshot({ members: [self, mila] }) });
  const { result } = renderHook(() => useCareEventForm({ memberId: 'mila' }));
  act(() => result.current.change({ ...result.current.form, responsibleId: 'mila' }));
  await act(async () => void result.current.save());
  expect(useKalvioStore.getState().snapshot.careEvents).toEqual([]);
  expect(useKalvioStore.getState().toastMessage).toBe("You don't have permission to add a care event");
  expect(router.back).toHaveBeenCalledTimes(1);
});
