/*
 * Lays out a gallery page: two rows of tabs above the children, in a scrolled column at most 720
 * wide. The theme tabs call setPreference, the language tabs call syncI18nLocale, and the keys to
 * highlight come back through the two hooks. The page keeps no choice of its own.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardAwareFormScroll } from '@/components/forms/KeyboardAwareFormScroll';
import { SegmentedTabs } from '@/components/layout/SegmentedTabs';
import { LOCALE_META_BY_CODE } from '@/core/languages';
import { syncI18nLocale } from '@/core/texts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { type ThemePreference, useTheme } from '@/design/theme';

/**
 * as const keeps the keys as literals, so setPreference receives a ThemePreference and not just a
 * string.
 */
const themes = [
  { key: 'system', label: 'System' },
  { key: 'light', label: 'Light' },
  { key: 'dark', label: 'Dark' },
] as const satisfies { key: ThemePreference; label: string }[];

/** A gallery with a choice of theme and language on top. */
export function DevGallery({ children }: { children: ReactNode }) {
  const { preference, setPreference } = useTheme();
  const { locale } = useAppTranslation();
  // No header keeps this page clear of the status bar, so the inset is added to the 16 on top: 24
  // gives 40.
  const { top } = useSafeAreaInsets();
  return (
    <KeyboardAwareFormScroll contentContainerStyle={[styles.content, { paddingTop: top + 16 }]}>
      <View style={styles.column}>
        <SegmentedTabs items={themes} activeKey={preference} onSelect={setPreference} />
        <SegmentedTabs
          items={Object.values(LOCALE_META_BY_CODE).map(({ code, shortLabel }) => ({
            key: code,
            label: shortLabel,
          }))}
          activeKey={locale}
          onSelect={syncI18nLocale}
        />
        {children}
      </View>
    </KeyboardAwareFormScroll>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, alignItems: 'center' },
  column: { width: '100%', maxWidth: 720, gap: 32 },
});
