/*
 * Checks the checkmark's pop and the pets' reactions in a rendered DOM. The pop is seen by
 * recording style changes in real time; the length of a pet's reaction is measured with fake
 * timers instead. The table of pets covers the choice of label and picture through
 * PetPortraitAvatar, from the tap to the drawn image.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Pressable } from 'react-native';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { BUNDLED_AVATARS } from '../avatars/avatarImages';
import { AnimatedTakenCheckmark } from './AnimatedTakenCheckmark';
import { InteractiveCatAvatar } from './InteractiveCatAvatar';
import { PetPortraitAvatar } from './PetPortraitAvatar';

// Vitest lifts this call above the imports, so the factory has to import its helper itself.
vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
  (await import('@/design/testing/animatedStyles')).loadWebUtils(),
);

// The void matters: Vitest would run a function returned from beforeEach as a cleanup.
beforeEach(() => void syncI18nLocale('en'));
// Runs after a failed test as well, so fake timers cannot leak into the next one, which waits in
// real time.
afterEach(() => vi.useRealTimers());

describe('AnimatedTakenCheckmark', () => {
  /** Whether the icon is drawn at another size than its own at any moment. */
  async function pops(slotId?: string, nonce?: number) {
    const { container, unmount } = render(<AnimatedTakenCheckmark slotId={slotId} animationNonce={nonce} />);
    const seen = new Set<string>();
    const observer = new MutationObserver((changes) => {
      // Records each inline transform on the way, since the icon may be back at its own size when
      // the wait ends.
      for (const { target } of changes) if (target instanceof HTMLElement) seen.add(target.style.transform);
    });
    observer.observe(container, { subtree: true, attributeFilter: ['style'] });
    await act(() => new Promise((resolve) => setTimeout(resolve, 60)));
    observer.disconnect();
    unmount();
    // The resting size is no pop; anything left over is.
    seen.delete('scale(1)');
    return seen.size > 0;
  }

  // The same slot and nonce pop once even across mounts. A new nonce or another slot pops again,
  // and without either of the two nothing pops.
  it('pops once for each mark', async () => {
    expect(await pops('a', 1)).toBe(true);
    expect(await pops('a', 1)).toBe(false);
    expect(await pops('a', 2)).toBe(true);
    expect(await pops('b', 2)).toBe(true);
    expect(await pops('c')).toBe(false);
    expect(await pops(undefined, 3)).toBe(false);
  });
});

describe('pets', () => {
  // Inside act, so that the state set by a timer is rendered before the next expectation.
  const wait = (ms: number) => act(() => void vi.advanceTimersByTime(ms));

  it('react for a second after the last tap, and keep the tap from the card around them', () => {
    vi.useFakeTimers();
    const openCard = vi.fn();
    render(
      <Pressable onPress={openCard}>
        <InteractiveCatAvatar name="Барсик" source={BUNDLED_AVATARS.barsik} />
      </Pressable>,
    );
    const cat = screen.getByRole('button', { name: 'Pet Барсик' });
    const label = () => screen.queryByTestId('cat-reaction-badge')?.textContent;

    fireEvent.click(cat);
    expect(label()).toBe('Purr');
    // The second tap comes at 500 ms and restarts the 1020 ms, so the label should go at 1520. It
    // is still there at 1500, where the first tap's timer would have removed it, and gone at 1530.
    wait(500);
    fireEvent.click(cat);
    wait(1000);
    expect(label()).toBe('Purr');
    wait(30);
    expect(label()).toBeUndefined();
    expect(openCard).not.toHaveBeenCalled();
  });

  it('sparkle where the theme allows it, whatever the system said when the app started', async () => {
    render(<PetPortraitAvatar name="Рекс" source={BUNDLED_AVATARS.dog} />);
    const sparkle = screen.getByTestId('kalvio-icon-auto_awesome').parentElement;
    fireEvent.click(screen.getByRole('button'));
    // Runs on real timers, because the opacity rises over several animation frames after the tap.
    await vi.waitFor(() => expect(Number(sparkle?.style.opacity)).toBeGreaterThan(0));
  });

  // An object with a uri, unlike the bundled pictures; the expected src is therefore its uri.
  const photo = { uri: 'data:image/jpeg;base64,abc' };
  const { dog, dogHappy, barsik, barsikHappy } = BUNDLED_AVATARS;
  // Columns: case, props, label and the picture shown during the reaction. Where no happy frame
  // applies, the expected picture is the source itself.
  it.each([
    ['the dog picture', { source: dog }, 'Woof!', dogHappy],
    ['the cat portrait', { source: barsik }, 'Purr', barsikHappy],
    ['the cat portrait without a happy frame', { source: barsik, happySource: null }, 'Purr', barsik],
    [
      'a photo of a dog',
      { source: photo, hasUserPhoto: true, speciesIcon: 'fam-pet-dog' },
      'Woof!',
      photo.uri,
    ],
    ['a photo of a cat', { source: photo, hasUserPhoto: true, speciesIcon: 'fam-pet-cat' }, '♥', photo.uri],
    ['a bird', { source: BUNDLED_AVATARS.pet, speciesIcon: 'fam-pet-bird' }, 'Chirp', BUNDLED_AVATARS.pet],
  ])('%s', (_case, props, label, shown) => {
    render(<PetPortraitAvatar name="Рекс" {...props} />);
    fireEvent.click(screen.getByRole('button'));
    expect(screen.getByTestId('pet-reaction-badge').textContent).toBe(label);
    expect(screen.getByAltText('Рекс').getAttribute('src')).toBe(shown);
  });

  it('stay calm where they only stand for a picture', () => {
    render(<PetPortraitAvatar name="Рекс" source={dog} interactive={false} testID="preview" />);
    fireEvent.click(screen.getByTestId('preview'));
    expect(screen.queryByTestId('pet-reaction-badge')).toBeNull();
    expect(screen.queryByRole('button')).toBeNull();
  });
});
