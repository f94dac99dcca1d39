import { router } from 'expo-router';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { IconButton, KeyboardAwareFormScroll, ScreenHeader, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { CalendarSettingsGroup } from './calendar/CalendarSettingsGroup';
import { handleExportIcs } from './calendar/calendarActions';
import { EventPreview } from './calendar/EventPreview';
import { ExportGroup } from './calendar/ExportGroup';

const WIDE = 960;
const NARROWEST_CONTENT = 680;
const WIDEST_CONTENT = 1140;
/** Keeps the last card clear of the feedback button. */
const SPACE_BELOW = 144;

/** Takes the family's schedule out of the app: as a calendar file, or into the device's calendar. */
export function CalendarIntegrationsScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const isWide = useWindowDimensions().width >= WIDE;
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader
        title={t('calendar.headerTitle')}
        onBack={() => safeGoBack(router, '/(tabs)/profile')}
        rightAction={
          <IconButton
            icon="sys-sync"
            accessibilityLabel={t('calendar.exportAccessibility')}
            onPress={() => void handleExportIcs()}
          />
        }
      />
      <KeyboardAwareFormScroll
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={{ padding: spacing.lg }}
      >
        <View
          style={[
            styles.page,
            { gap: spacing.lg, maxWidth: isWide ? WIDEST_CONTENT : NARROWEST_CONTENT },
            isWide && styles.columns,
          ]}
        >
          <View style={[isWide && styles.settings, { gap: spacing.lg }]}>
            <ExportGroup />
            <CalendarSettingsGroup />
          </View>
          <View style={isWide && styles.preview}>
            <EventPreview />
          </View>
        </View>
      </KeyboardAwareFormScroll>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { width: '100%', alignSelf: 'center' },
  columns: { flexDirection: 'row', alignItems: 'flex-start' },
  settings: { flex: 7, minWidth: 0 },
  preview: { flex: 5, minWidth: 0 },
});
