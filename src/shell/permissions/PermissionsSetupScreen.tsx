/*
 * Lays out the permissions page from two hooks: one supplies the permission state and the request
 * handlers, the other the ways to leave. The snapshot is reduced to a readiness, which picks the
 * hero's state and the buttons at the bottom, while the cards receive the raw snapshot and hand
 * presses back to the handlers. A ready page offers one button to finish; an unready one offers
 * the next useful step and, below it, a way to leave without it.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/controls/Button';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { Banner } from '@/components/layout/Banner';
import { Card } from '@/components/layout/Card';
import { ScreenHeader } from '@/components/layout/ScreenHeader';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { systemSettings } from '@/platform/systemSettings';
import { EssentialCards } from './EssentialCards';
import { OptionalCards } from './OptionalCards';
import { ReadinessHero } from './ReadinessHero';
import { canAskForAny, readinessOf } from './readiness';
import { useLeaveSetup } from './useLeaveSetup';
import { usePermissionsSetup } from './usePermissionsSetup';

/** The feedback button floats in it, clear of the page's own buttons. */
const SPACE_BELOW = 144;

/** Everything that exact reminders depend on, with the one action that mends each. */
export function PermissionsSetupScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  // The top inset pads the fixed frame, so the header stays clear of the status bar. The bottom
  // inset goes into the scrolled content instead: an inset of 34 gives 34 + 144 = 178 below the
  // last button.
  const insets = useSafeAreaInsets();
  // Here returns changes only the header and the labels. The done and later buttons share
  // finishAndContinue, so the place to go is decided in the hook and not by which button was
  // pressed.
  const { returns, goBack, finishAndContinue, isFinishing } = useLeaveSetup();
  const setup = usePermissionsSetup();
  // A single value names the request in progress, and comparing it with 'notifications', 'camera'
  // or 'all' gives each button its own spinner. A run through all of them therefore does not spin
  // the buttons of the single cards.
  const { permissions, health, needsSettings, running } = setup;
  // With the full-screen banner switched off, its permission leaves the count: a phone that lacks
  // only that one has 2 of 2 instead of 2 of 3, and the page is ready.
  const readiness = readinessOf(permissions, setup.showFullScreenBanner);
  // Being ready does not by itself hide the rescue card, because needsSettings can still call for
  // it. Without support for system settings, neither that card nor the large settings button
  // appears.
  const { isReady } = readiness;
  // As long as there is no health report, health is null and counts as no reset, so the update
  // banner waits for a report that says so.
  const resetAfterUpdate = health?.resetAfterUpdate ?? false;

  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <ScreenHeader
        title={t(returns ? 'permissions.headerTitleReturn' : 'permissions.headerTitleSetup')}
        onBack={returns ? goBack : undefined}
      />
      <ScrollView
        contentContainerStyle={[
          styles.page,
          { padding: spacing.lg, paddingBottom: insets.bottom + SPACE_BELOW },
        ]}
      >
        <View style={[styles.column, { gap: spacing.xl }]}>
          <ReadinessHero readiness={readiness} resetAfterUpdate={resetAfterUpdate} />
          {resetAfterUpdate && (
            <Banner
              tone="warning"
              title={t('permissions.postUpdateBanner.title')}
              message={t('permissions.postUpdateBanner.message')}
            />
          )}
          {permissions.dndActive && (
            <Banner
              tone="info"
              title={t('permissions.dndBanner.title')}
              message={t('permissions.dndBanner.message')}
            />
          )}
          <EssentialCards
            permissions={permissions}
            health={health}
            isAsking={running === 'notifications'}
            onRequestNotifications={setup.handleRequestNotifications}
          />
          <OptionalCards
            permissions={permissions}
            isAsking={running === 'camera'}
            onRequestCamera={setup.handleRequestCamera}
          />
          {systemSettings.isSupported && (!isReady || needsSettings) && (
            <RescueCard isUrgent={needsSettings} onOpenSettings={setup.handleOpenSettings} />
          )}
          <View style={{ gap: spacing.sm }}>
            {isReady ? (
              <Button
                fullWidth
                size="lg"
                label={t(returns ? 'permissions.actions.doneReturn' : 'permissions.actions.doneOpen')}
                loading={isFinishing}
                onPress={finishAndContinue}
                testID="permissions-done-btn"
              />
            ) : (
              <>
                {canAskForAny(permissions) ? (
                  <Button
                    fullWidth
                    size="lg"
                    label={t('permissions.actions.requestAll')}
                    loading={running === 'all'}
                    onPress={setup.handleRequestAllSequentially}
                    testID="permissions-request-all-btn"
                  />
                ) : (
                  systemSettings.isSupported && (
                    <Button
                      fullWidth
                      size="lg"
                      label={t('permissions.actions.openSettings')}
                      onPress={setup.handleOpenSettings}
                      testID="permissions-open-settings-btn"
                    />
                  )
                )}
                <Button
                  fullWidth
                  variant="ghost"
                  label={t(returns ? 'permissions.actions.goBack' : 'permissions.actions.setupLater')}
                  loading={isFinishing}
                  onPress={finishAndContinue}
                  testID="permissions-later-btn"
                />
              </>
            )}
          </View>
        </View>
      </ScrollView>
    </View>
  );
}

/** Some phones block the system's requests; the settings page always works. */
function RescueCard({ isUrgent, onOpenSettings }: { isUrgent: boolean; onOpenSettings: () => void }) {
  // Urgency changes only the card's tone. The button runs the same handler as the large settings
  // button, and both are on the page when it is unready, nothing can be asked for and system
  // settings are supported.
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  return (
    <Card tone={isUrgent ? 'primarySoft' : 'low'} style={[styles.rescue, { gap: spacing.md }]}>
      <DecorativeIcon name="sys-help" size={24} color={colors.primary} />
      <View style={[styles.rescueTexts, { gap: spacing.sm }]}>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>{t('permissions.rescue.title')}</Text>
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {t('permissions.rescue.message')}
        </Text>
        <Button
          size="sm"
          variant="outline"
          label={t('permissions.rescue.action')}
          onPress={onOpenSettings}
          testID="permissions-rescue-btn"
        />
      </View>
    </Card>
  );
}

/**
 * The page centres a column of at most 600: a window 1000 wide leaves free space on both sides,
 * while on one 390 wide the column fills what the padding leaves.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { alignItems: 'center' },
  column: { width: '100%', maxWidth: 600 },
  rescue: { flexDirection: 'row', alignItems: 'flex-start' },
  rescueTexts: { flex: 1, minWidth: 0 },
});
