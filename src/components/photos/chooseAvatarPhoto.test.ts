import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { systemSettings } from '@/platform/systemSettings';
import { chooseAvatarPhoto } from './chooseAvatarPhoto';
import { type AvatarPickResult, captureAvatarWithCamera, pickAvatarFromGallery } from './pickPhoto';

vi.mock('./pickPhoto', () => ({ pickAvatarFromGallery: vi.fn(), captureAvatarWithCamera: vi.fn() }));

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(systemSettings, 'isSupported', 'get').mockReturnValue(true);
});
afterEach(() => void vi.useRealTimers());

const refused: AvatarPickResult = { ok: false, denied: true, status: 'denied', canAskAgain: true };
const refusedForGood: AvatarPickResult = { ok: false, denied: true, status: 'denied', canAskAgain: false };

it.each([
  ['library', { ok: true, dataUri: 'data:a' }, { photo: 'data:a' }],
  ['library', { ok: false, cancelled: true }, {}],
  ['library', refused, { said: 'Photo library access denied' }],
  ['library', refusedForGood, { said: 'Enable photo access in Kalvio Settings', opensSettings: true }],
  ['library', new Error('no picture'), { said: 'Could not read selected photo.' }],
  ['camera', { ok: true, dataUri: 'data:b' }, { photo: 'data:b' }],
  ['camera', refused, { said: 'Camera permission denied' }],
  ['camera', refusedForGood, { said: 'Enable camera access in Kalvio Settings', opensSettings: true }],
  ['camera', new Error('camera in use'), { said: 'Failed to capture photo. Please try again.' }],
] as const)(
  'from the %s: %o',
  async (from, outcome, { photo = null, said, opensSettings = false }: Outcome) => {
    const pick = vi.mocked(from === 'library' ? pickAvatarFromGallery : captureAvatarWithCamera);
    pick.mockReset();
    if (outcome instanceof Error) pick.mockRejectedValue(outcome);
    else pick.mockResolvedValue(outcome);
    const openSettings = vi.spyOn(systemSettings, 'openApp').mockReset();
    vi.spyOn(console, 'warn').mockReturnValue();
    const showToast = vi.fn();

    const pressedTwice = [
      chooseAvatarPhoto(from, { showToast }),
      chooseAvatarPhoto(from, { showToast }),
    ] as const;
    expect(pick).not.toHaveBeenCalled();
    await vi.runAllTimersAsync();
    expect(await Promise.all(pressedTwice)).toEqual([photo, null]);
    expect(pick).toHaveBeenCalledTimes(1);
    expect(showToast.mock.calls.flat()).toEqual(said ? [null, said] : [null]);
    expect(openSettings).toHaveBeenCalledTimes(opensSettings ? 1 : 0);
  },
);

it.each([
  ['has blocked the camera', 'denied', 'settings of this site'],
  ['finds none', 'unsupported', 'no camera'],
] as const)('a browser that %s says so', async (_, status, said) => {
  vi.spyOn(systemSettings, 'isSupported', 'get').mockReturnValue(false);
  vi.mocked(captureAvatarWithCamera).mockResolvedValue({ ...refusedForGood, status });
  const showToast = vi.fn();
  void chooseAvatarPhoto('camera', { showToast });
  await vi.runAllTimersAsync();
  expect(showToast).toHaveBeenLastCalledWith(expect.stringContaining(said));
});

interface Outcome {
  photo?: string | null;
  said?: string;
  opensSettings?: boolean;
}
