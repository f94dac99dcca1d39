/*
 * Puts the diagnostics page together: a header, the server card, then the cards on resilience and
 * widgets in one scrolled column. Both data hooks are called here once and their results handed
 * down, so the cards agree with each other, and the header's button refreshes the same health that
 * ServerCard and ResilienceCards show. The window's width settles the layout of the cards that
 * have two.
 */
import { router } from 'expo-router';
import { ScrollView, StyleSheet, Text, useWindowDimensions } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { IconButton } from '@/components/controls/IconButton';
import { ScreenHeader } from '@/components/layout/ScreenHeader';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { safeGoBack } from '@/platform/navigation';
import { ResilienceCards } from './ResilienceCards';
import { ServerCard } from './ServerCard';
import { useDeviceData } from './useDeviceData';
import { useHealthCheck } from './useHealthCheck';
import { WidgetsCard } from './WidgetsCard';

/**
 * Compared with the whole window, and inclusive: 900 is wide, 899 is not.
 */
const WIDE_FROM = 900;
/** Lets the last card be scrolled clear of the feedback button. */
const SPACE_BELOW = 144;

/** Tells support how the app, its data and the server are. Nothing in the app leads here, only its address. */
export function SystemStatesScreen() {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const isWide = useWindowDimensions().width >= WIDE_FROM;
  const server = useHealthCheck();
  const data = useDeviceData();
  // A wide page may grow to 1160, a narrow one to 720. In React Native paddingBottom wins over the
  // general padding, so the 144 replace spacing.lg at the bottom and are not added to it.
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader
        title={t('systemStates.title')}
        subtitle={t('systemStates.subtitle')}
        onBack={() => safeGoBack(router)}
        rightAction={
          <IconButton
            icon="sys-sync"
            accessibilityLabel={t('systemStates.checkServerA11y')}
            onPress={() => void server.check()}
          />
        }
      />
      <ScrollView
        contentContainerStyle={[
          styles.content,
          { maxWidth: isWide ? 1160 : 720, gap: spacing.lg, padding: spacing.lg, paddingBottom: SPACE_BELOW },
        ]}
      >
        <ServerCard server={server} data={data} />
        <Text
          role="heading"
          aria-level={2}
          style={[typography.titleSm, styles.caption, { color: colors.onSurfaceVariant }]}
        >
          {t('systemStates.resilienceSection')}
        </Text>
        <ResilienceCards health={server.health} data={data} isWide={isWide} />
        <WidgetsCard data={data} isWide={isWide} />
      </ScrollView>
    </SafeAreaView>
  );
}

/**
 * alignSelf keeps the column in the middle once the window is wider than the column's maxWidth.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { width: '100%', alignSelf: 'center' },
  caption: { marginTop: 4 },
});
