import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMember, aSnapshot } from '../../../../tests/fixtures/smallFamily';
import { useCareEventForm } from './useCareEventForm';

const router = vi.hoisted(() => ({ canGoBack: () => true, back: vi.fn() }));
vi.mock('expo-router', () => ({ router, useNavigation: () => ({ isFocused: () => true }) }));

const anna = aMember({ id: 'anna', isCurrentUser: false });
const ben = aMember({ id: 'ben', role: 'MEMBER_WITH_DEVICE' });
const rex = aMember({ id: 'rex', role: 'PET_NO_DEVICE', hasOwnDevice: false, isCurrentUser: false });

beforeEach(() => {
  router.back.mockClear();
  useKalvioStore.setState({ snapshot: aSnapshot({ members: [anna, ben, rex] }) });
});

it.each([
  ['himself', undefined, 'ben'],
  ['another adult, from her page', 'anna', 'anna'],
  ['a pet that others care for, from its page', 'rex', 'rex'],
])("who is not the family's first can plan a visit for %s", async (_, memberId, expected) => {
  const { result } = renderHook(() => useCareEventForm({ memberId }));
  await act(async () => void result.current.save());
  expect(useKalvioStore.getState().snapshot.careEvents).toMatchObject([
    { memberId: expected, responsibleId: 'ben' },
  ]);
  await vi.waitFor(() => expect(router.back).toHaveBeenCalledTimes(1), { timeout: 10_000 });
});

it('the form is left after a refusal, whose reason stays', async () => {
  const { result } = renderHook(() => useCareEventForm({ memberId: 'anna' }));
  act(() => result.current.change({ ...result.current.form, responsibleId: 'anna' }));
  await act(async () => void result.current.save());
  expect(useKalvioStore.getState().snapshot.careEvents).toEqual([]);
  expect(useKalvioStore.getState().toastMessage).toBe("You don't have permission to add a care event");
  expect(router.back).toHaveBeenCalledTimes(1);
});
