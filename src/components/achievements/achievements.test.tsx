import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { KalvioThemeProvider } from '@/design/theme';
import { ACHIEVEMENT_DEFINITIONS } from '@/domain/members/achievements';
import { AchievementMedallion } from './AchievementMedallion';
import { AchievementUnlockModal } from './AchievementUnlockModal';

vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
  (await import('@/design/testing/animatedStyles')).loadWebUtils(),
);

const [cabinet] = ACHIEVEMENT_DEFINITIONS;

beforeEach(() => void syncI18nLocale('en'));

describe('AchievementMedallion', () => {
  const shown = () => screen.getByTestId('achievement-card-cabinet_assembled').textContent;
  const lock = () => screen.queryByTestId('kalvio-icon-lock');

  it('tells how to unlock it, and later when that was', () => {
    const { rerender } = render(<AchievementMedallion definition={cabinet} unlocked={false} />);
    expect(shown()).toContain('Add your first medicine');
    expect(shown()).toContain('Locked');
    expect(lock()).toBeTruthy();

    rerender(<AchievementMedallion definition={cabinet} unlocked />);
    expect(shown()).toContain('First medicine saved');
    expect(shown()).not.toContain('·');
    expect(lock()).toBeNull();

    // The stored day counts, also where it is tomorrow already.
    rerender(<AchievementMedallion definition={cabinet} unlocked unlockedAtIso="2025-03-05T23:30:00.000Z" />);
    expect(shown()).toContain('Unlocked · Mar 5, 2025');
    act(() => void syncI18nLocale('ru'));
    expect(shown()).toContain('05.03.2025');
  });

  it('can be pressed in its compact form', () => {
    const onPress = vi.fn();
    render(<AchievementMedallion definition={cabinet} unlocked={false} size="compact" onPress={onPress} />);
    fireEvent.click(screen.getByRole('button', { name: 'Medicine cabinet ready: locked' }));
    expect(onPress).toHaveBeenCalledTimes(1);
  });
});

describe('AchievementUnlockModal', () => {
  it('shows an achievement of the catalogue until its parent takes it away', async () => {
    const onClose = vi.fn();
    const modal = (achievementId: string | null) => (
      <KalvioThemeProvider>
        <AchievementUnlockModal achievementId={achievementId} onClose={onClose} />
      </KalvioThemeProvider>
    );
    const { rerender } = render(modal(null));
    // The tests' browser asks for less motion, as the theme learns here: nothing has to fade in.
    await act(async () => {});
    rerender(modal('cabinet_assembled'));
    expect(screen.getByRole('dialog', { name: 'Medicine cabinet ready' })).toBeTruthy();
    fireEvent.click(screen.getByRole('button', { name: 'Great!' }));
    fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' });
    expect(onClose).toHaveBeenCalledTimes(2);

    for (const id of [null, '', 'no_such_achievement']) {
      rerender(modal(id));
      expect(screen.queryByTestId('achievement-unlock-modal')).toBeNull();
    }
  });
});
