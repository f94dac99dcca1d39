import { useOpenRow } from '@/components/settings/useOpenRow';
import { SUPPORTED_LOCALES } from '@/core/languages';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsDropdownRow, SettingsGroup } from '@/design';
import type { MemberNameDisplayMode, ThemeMode } from '@/domain/records/enumerations';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';

const THEME_ICONS: Record<ThemeMode, string> = {
  SYSTEM: 'sys-theme-auto',
  LIGHT: 'sys-sun',
  DARK: 'sys-moon',
};

const LANGUAGES = SUPPORTED_LOCALES.map(({ appLanguage, nativeName, shortLabel }) => ({
  key: appLanguage,
  label: nativeName,
  hint: shortLabel,
}));

const store = useKalvioStore.getState;

/** How the app looks and speaks, and how it names the members. */
export function AppearanceGroup() {
  const { t } = useAppTranslation('profile');
  const { rowOf, closeRow } = useOpenRow();
  const themeMode = useKalvioStore((state) => state.snapshot.themeMode);
  const language = useKalvioStore((state) => state.snapshot.language);
  const displayMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);

  const choose = (change: () => Promise<void>) => {
    closeRow();
    startSaving(change);
  };
  const themes: { key: ThemeMode; label: string; hint?: string }[] = [
    { key: 'SYSTEM', label: t('main.themeAuto'), hint: t('main.themeAutoHint') },
    { key: 'LIGHT', label: t('main.themeLight') },
    { key: 'DARK', label: t('main.themeDark') },
  ];
  const displayModes: { key: MemberNameDisplayMode; label: string; hint: string }[] = [
    { key: 'FULL', label: t('main.namesFull'), hint: t('main.namesFullHint') },
    { key: 'FIRST_NAME', label: t('main.namesFirst'), hint: t('main.namesFirstHint') },
    { key: 'INITIALS', label: t('main.namesInitials'), hint: t('main.namesInitialsHint') },
    { key: 'AVATAR_ONLY', label: t('main.namesAvatarOnly'), hint: t('main.namesAvatarOnlyHint') },
  ];
  return (
    <SettingsGroup title={t('main.appearanceGroup')}>
      <SettingsDropdownRow
        {...rowOf('theme')}
        icon={THEME_ICONS[themeMode] ?? THEME_ICONS.SYSTEM}
        title={t('main.themeRow')}
        value={themeMode}
        options={themes.map((theme) => ({ ...theme, icon: THEME_ICONS[theme.key] }))}
        onSelect={(mode) => choose(() => store().setThemeMode(mode))}
        testID="profile-theme"
      />
      <SettingsDropdownRow
        {...rowOf('language')}
        icon="sys-language"
        title={t('main.languageRow')}
        value={language}
        options={LANGUAGES}
        onSelect={(chosen) => choose(() => store().setLanguage(chosen))}
        testID="profile-language"
      />
      <SettingsDropdownRow
        {...rowOf('names')}
        isLast
        icon="fam-member"
        title={t('main.scheduleNamesRow')}
        value={displayMode}
        options={displayModes}
        onSelect={(mode) => choose(() => store().setMemberNameDisplayMode(mode))}
        testID="profile-names"
      />
    </SettingsGroup>
  );
}
