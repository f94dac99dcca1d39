import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, expect, it, vi } from 'vitest';
import { DatabaseInUseError } from '@/platform/database/types';
import { useKalvioStore } from '@/store/useKalvioStore';
import { StartProblemScreen } from './StartProblemScreen';
import { useStart } from './useStart';

const metrics = {
  frame: { x: 0, y: 0, width: 412, height: 915 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

function Start() {
  const { problem, isTrying, tryAgain } = useStart();
  return (
    <SafeAreaProvider initialMetrics={metrics}>
      {problem && <StartProblemScreen problem={problem} isTrying={isTrying} onTryAgain={tryAgain} />}
    </SafeAreaProvider>
  );
}

afterEach(() => void vi.restoreAllMocks());

it('says why it failed, and tries again on request and on return to the app, but not by itself', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const bootstrap = vi.fn<() => Promise<void>>();
  useKalvioStore.setState({ bootstrap });
  bootstrap
    .mockRejectedValueOnce(new DatabaseInUseError())
    .mockRejectedValueOnce(new Error('The disk is full'));
  render(<Start />);
  await screen.findByText('Kalvio is already open');

  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  await screen.findByText('Your data could not be opened');
  expect(bootstrap).toHaveBeenCalledTimes(2);

  bootstrap.mockResolvedValue();
  await act(async () => void document.dispatchEvent(new Event('visibilitychange')));
  expect(screen.queryByRole('alert')).toBeNull();
  expect(bootstrap).toHaveBeenCalledTimes(3);
  await act(async () => void document.dispatchEvent(new Event('visibilitychange')));
  expect(bootstrap).toHaveBeenCalledTimes(3);
});
