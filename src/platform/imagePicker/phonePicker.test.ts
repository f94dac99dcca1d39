import { launchCameraAsync } from 'expo-image-picker';
import { beforeEach, expect, it, vi } from 'vitest';
import { imagePicker } from './index.ts';

const { resize, save } = vi.hoisted(() => ({
  resize: vi.fn(),
  save: vi.fn(async (options: object) => ({ uri: 'file:///small.jpg', base64: 'data', options })),
}));

vi.mock('expo-image-picker', () => ({ launchCameraAsync: vi.fn(), launchImageLibraryAsync: vi.fn() }));
vi.mock('expo-image-manipulator', () => ({
  SaveFormat: { JPEG: 'jpeg' },
  ImageManipulator: {
    manipulate: () => ({
      resize,
      renderAsync: async () => ({ saveAsync: save, release() {} }),
      release() {},
    }),
  },
}));

beforeEach(() => void vi.clearAllMocks());

function photograph(width: number, height: number) {
  vi.mocked(launchCameraAsync).mockResolvedValueOnce({
    canceled: false,
    assets: [{ uri: 'file:///camera.png', width, height }],
  });
}

it.each([
  [true, 3000, 3000, { height: 512 }],
  [false, 4000, 3000, { width: 1600 }],
  [false, 3000, 4000, { height: 1600 }],
  [false, 800, 1600, undefined],
])(
  'a picture of the camera is kept no larger than it is needed (square: %s, %d × %d)',
  async (square, width, height, size) => {
    photograph(width, height);
    const picked = await imagePicker.pick({ from: 'camera', square, quality: 0.55 });
    expect(picked).toEqual({ uri: 'file:///small.jpg', base64: 'data' });
    expect(resize.mock.calls).toEqual(size ? [[size]] : []);
    expect(save).toHaveBeenCalledWith({ format: 'jpeg', compress: 0.55, base64: true });
  },
);

it('gives none when the user backed out', async () => {
  vi.mocked(launchCameraAsync).mockResolvedValueOnce({ canceled: true, assets: null });
  expect(await imagePicker.pick({ from: 'camera', square: true, quality: 0.55 })).toBeNull();
});
