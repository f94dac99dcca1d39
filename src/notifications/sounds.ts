import { tCore } from '@/core/texts';
import type { ReminderSound } from '@/domain/records/enumerations';
import { trimmed } from '@/domain/records/storedTexts';

export type BuiltInReminderSound = Exclude<ReminderSound, 'SYSTEM' | 'SILENT'>;
export type SoundCategory = 'CALM' | 'NATURE' | 'BRIGHT';

export interface ReminderSoundMeta {
  readonly key: BuiltInReminderSound;
  readonly fileName: string;
  readonly category: SoundCategory;
  readonly durationMs: number;
  /** Phones with the first alarm module have only these melodies. */
  readonly inLegacyApk230: boolean;
  /** In the current language at each reading, like the subtitle. */
  readonly label: string;
  readonly subtitle: string;
}

export interface SoundCategoryTab {
  /** ALL is the whole catalogue, PHONE the phone's own sounds. */
  readonly key: 'ALL' | SoundCategory | 'PHONE';
  readonly label: string;
}

export interface ReminderSoundSummary {
  label: string;
  subtitle: string;
  durationMs: number;
  /** Only for melodies of the app. */
  categoryLabel?: string;
}

/** Nobody knows how long a sound of the phone plays. */
const PHONE_SOUND_MS = 2500;

export const BUILT_IN_REMINDER_SOUNDS: readonly ReminderSoundMeta[] = [
  melody('SOFT_CHIME', 'CALM', 2200, true),
  melody('GENTLE_TONE', 'CALM', 2050, true),
  melody('KALIMBA', 'CALM', 2400),
  melody('WARM_RHODES', 'CALM', 2350),
  melody('BIRDS', 'NATURE', 2300, true),
  melody('WATER_DROP', 'NATURE', 2000),
  melody('AURORA', 'NATURE', 2150),
  melody('ZEN_BOWL', 'BRIGHT', 1950),
  melody('BELL', 'BRIGHT', 2150, true),
  melody('MUSIC_BOX', 'BRIGHT', 2050),
];

export const BUILT_IN_SOUND_KEYS: readonly BuiltInReminderSound[] = BUILT_IN_REMINDER_SOUNDS.map(
  ({ key }) => key,
);

export const LEGACY_APK230_SOUND_KEYS: readonly BuiltInReminderSound[] = BUILT_IN_REMINDER_SOUNDS.filter(
  ({ inLegacyApk230 }) => inLegacyApk230,
).map(({ key }) => key);

export const SOUND_META_BY_KEY = Object.fromEntries(
  BUILT_IN_REMINDER_SOUNDS.map((meta) => [meta.key, meta]),
) as Readonly<Record<BuiltInReminderSound, ReminderSoundMeta>>;

const CATEGORY_KEYS = ['ALL', 'CALM', 'NATURE', 'BRIGHT', 'PHONE'] as const;

export const SOUND_CATEGORY_TABS: readonly SoundCategoryTab[] = CATEGORY_KEYS.map((key) => ({
  key,
  get label() {
    return categoryLabel(key);
  },
}));

/** The tabs with fixed labels. Components pass their language, so that a change of it redraws them. */
export function getSoundCategoryTabs(lng?: string | null): SoundCategoryTab[] {
  return CATEGORY_KEYS.map((key) => ({ key, label: categoryLabel(key, lng) }));
}

export function isBuiltInReminderSound(key: unknown): key is BuiltInReminderSound {
  return BUILT_IN_REMINDER_SOUNDS.some((meta) => meta.key === key);
}

/** Says in a line which sound is chosen. `systemSoundTitle` is the name that the phone gave its sound. */
export function getReminderSoundSummary(
  sound: ReminderSound,
  systemSoundTitle?: string | null,
  lng?: string | null,
): ReminderSoundSummary {
  const texts = { ns: 'notifications' as const, lng: lng ?? undefined };
  if (sound === 'SILENT') {
    return {
      label: tCore('sounds.silentLabel', texts),
      subtitle: tCore('sounds.silentSubtitle', texts),
      durationMs: 0,
    };
  }
  if (sound === 'SYSTEM') {
    const title = trimmed(systemSoundTitle);
    return {
      label: title
        ? tCore('sounds.systemWithTitle', { ...texts, title })
        : tCore('sounds.systemDefaultLabel', texts),
      subtitle: tCore(title ? 'sounds.systemCustomSubtitle' : 'sounds.systemDefaultSubtitle', texts),
      durationMs: PHONE_SOUND_MS,
    };
  }
  // A newer version may have synchronised a melody that this one lacks.
  const known = isBuiltInReminderSound(sound) ? sound : 'SOFT_CHIME';
  const { key, durationMs, category } = SOUND_META_BY_KEY[known];
  return {
    label: tCore(`sounds.items.${key}.label`, texts),
    subtitle: tCore(`sounds.items.${key}.subtitle`, texts),
    durationMs,
    categoryLabel: categoryLabel(category, lng),
  };
}

function melody(
  key: BuiltInReminderSound,
  category: SoundCategory,
  durationMs: number,
  inLegacyApk230 = false,
): ReminderSoundMeta {
  return {
    key,
    fileName: `kalvio_${key.toLowerCase()}.wav`,
    category,
    durationMs,
    inLegacyApk230,
    get label() {
      return tCore(`sounds.items.${key}.label`, { ns: 'notifications' });
    },
    get subtitle() {
      return tCore(`sounds.items.${key}.subtitle`, { ns: 'notifications' });
    },
  };
}

function categoryLabel(key: SoundCategoryTab['key'], lng?: string | null): string {
  return tCore(`sounds.categories.${key}`, { ns: 'notifications', lng: lng ?? undefined });
}
