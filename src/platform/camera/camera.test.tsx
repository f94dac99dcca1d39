import { render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { LiveCamera } from '.';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const never = () => new Promise<void>(() => {});
const interrupted = () => Promise.reject(new DOMException('Removed from the page', 'AbortError'));

it.each([
  ['before the browser has given it', false, interrupted],
  ['while its picture does not come', true, never],
  ['after its picture has failed', true, interrupted],
])('lets go of the camera when it is closed %s', async (_case, isGiven, play) => {
  const stop = vi.fn();
  const getUserMedia = async () => ({ getVideoTracks: () => [{ stop }] });
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } });
  const playing = vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(play);

  const { unmount } = render(<LiveCamera />);
  if (isGiven) await vi.waitFor(() => expect(playing).toHaveBeenCalled());
  unmount();
  await vi.waitFor(() => expect(stop).toHaveBeenCalled());
});

it.each([
  ['is refused', 'NotAllowedError'],
  ['is used by another program', 'NotReadableError'],
  ['is pulled out', null],
])('says so when the camera %s', async (_case, error) => {
  const track = { stop() {}, applyConstraints: async () => {}, onended() {} };
  const getUserMedia = async () => {
    if (error) throw new DOMException('', error);
    return { getVideoTracks: () => [track] };
  };
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } });
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue();
  const onFailed = vi.fn();
  render(<LiveCamera onFailed={onFailed} onReady={() => track.onended()} />);
  await vi.waitFor(() => expect(onFailed).toHaveBeenCalledOnce());
});
