import { act, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { DatabaseInUseError } from '@/platform/database/types';
import { useKalvioStore } from '@/store/useKalvioStore';
import { StartProblemScreen } from './StartProblemScreen';
import { useStart } from './useStart';

function Start() {
  const { problem, isTrying, tryAgain, beginAnew } = useStart();
  return (
    <PhoneWindow>
      {problem && (
        <StartProblemScreen
          problem={problem}
          isTrying={isTrying}
          onTryAgain={tryAgain}
          onBeginAnew={beginAnew}
        />
      )}
    </PhoneWindow>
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

it('sets aside what cannot be read only when the user asks for it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const beginAnew = vi.fn(async () => {});
  const bootstrap = vi.fn().mockRejectedValue(new Error('SQLITE_CORRUPT: database disk image is malformed'));
  useKalvioStore.setState({ bootstrap, beginAnew });
  render(<Start />);
  await screen.findByText(/stays on this device/);
  expect(beginAnew).not.toHaveBeenCalled();

  fireEvent.click(screen.getByRole('button', { name: 'Begin anew' }));
  await vi.waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
  expect(beginAnew).toHaveBeenCalledOnce();
});
