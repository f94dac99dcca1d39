import { expect, it, vi } from 'vitest';
import { getRandomBytes } from './index.ts';

// The package itself is what is tried here; only what it asks of a running app is left out.
vi.mock('expo', () => ({
  NativeModule: class {},
  registerWebModule: () => ({ EncryptionKey: class {}, SealedData: class {} }),
}));
vi.mock('expo-modules-core', () => ({}));

it('takes the bytes of a key from the secure source, also in a development build', () => {
  const guessable = vi.spyOn(Math, 'random');
  expect(new Set(getRandomBytes(32)).size).toBeGreaterThan(8);
  expect(guessable).not.toHaveBeenCalled();
});
