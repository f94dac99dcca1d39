/*
 * Draws four cards from what the caller has already read: the device data and the answer of the
 * server. The first card is a still picture; the others show a note beside a button that leads on.
 * The last button passes the data and the health to describeStatus and hands the resulting line to
 * share. isWide decides in StateCard whether two cards stand in one row.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { Skeleton } from '@/components/controls/Skeleton';
import { Card } from '@/components/layout/Card';
import { appConfig } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { otaUpdates } from '@/platform/otaUpdates';
import { share } from '@/platform/share';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { DeviceData } from './useDeviceData';
import type { HealthStatus } from './useHealthCheck';

interface ResilienceCardsProps {
  /**
   * Null stands for no answer, whether the check failed or has not come back yet; describeStatus
   * writes 'offline' for both.
   */
  health: HealthStatus | null;
  data: DeviceData;
  isWide: boolean;
}

/** Shows how the app looks while it starts, without a network, with an update and after a crash. */
export function ResilienceCards({ health, data, isWide }: ResilienceCardsProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  // syncStatus goes into the title of the offline card as a raw word, such as 'idle', whatever the
  // language.
  const { schema, outbox, syncStatus } = data;

  async function shareStatus() {
    // A share that rejects is swallowed, and the toast follows either way. The await holds the
    // toast back until share.text has settled.
    await share.text(describeStatus(data, health)).catch(() => {});
    useKalvioStore.getState().showToast(t('systemStates.statusReadyToShare'));
  }

  // Today replaces this screen, so going back does not lead here again; the updates page is pushed
  // on top, and going back returns to the cards.
  return (
    <View style={[styles.cards, { gap: spacing.lg }]}>
      <StateCard title={t('systemStates.cardLaunchTitle')} isWide={isWide}>
        <LaunchPreview />
      </StateCard>

      <StateCard title={t('systemStates.cardOfflineTitle', { status: syncStatus })} isWide={isWide}>
        <Note fill={colors.warningContainer}>
          <DecorativeIcon name="sys-offline" size={22} color={colors.onWarningContainer} />
          <Text style={[typography.bodySm, styles.text, { color: colors.onWarningContainer }]}>
            {t('systemStates.offlineNote')}
          </Text>
        </Note>
        <Button
          size="sm"
          variant="tonal"
          label={t('systemStates.openLocalToday')}
          onPress={() => router.replace('/(tabs)/today')}
        />
      </StateCard>

      <StateCard title={t('systemStates.cardUpdatesTitle')} isWide={isWide}>
        <Note fill={colors.surfaceContainer}>
          <View style={styles.text}>
            <Text style={[typography.titleSm, { color: colors.onSurface }]}>
              {`Kalvio ${appConfig.appVersion} (${appConfig.otaChannel})`}
            </Text>
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
              {t(otaUpdates.isEnabled() ? 'systemStates.updatesNote' : 'systemStates.noOverTheAirNote')}
            </Text>
          </View>
        </Note>
        <Button
          size="sm"
          variant="tonal"
          icon="sys-ota"
          label={t('systemStates.openUpdatesCenter')}
          onPress={() => router.push('/profile/updates')}
        />
      </StateCard>

      <StateCard title={t('systemStates.cardErrorBoundaryTitle')} isWide={isWide}>
        <Note fill={colors.errorContainer}>
          <View style={styles.text}>
            <Text style={[typography.titleSm, { color: colors.onErrorContainer }]}>
              {t('systemStates.zeroPiiTitle')}
            </Text>
            <Text style={[typography.monoMd, { color: colors.onErrorContainer }]}>
              {`snapshot:v${schema} · outbox:${outbox}`}
            </Text>
          </View>
        </Note>
        <Button
          size="sm"
          variant="outline"
          label={t('systemStates.shareCopyStatus')}
          onPress={() => void shareStatus()}
        />
      </StateCard>
    </View>
  );
}

/** The line that people send to support. */
export function describeStatus(
  { schema, outbox, syncStatus }: Pick<DeviceData, 'schema' | 'outbox' | 'syncStatus'>,
  health: HealthStatus | null,
): string {
  // A server that answers without a version leaves nothing after 'API', while no answer gives 'API
  // offline'. With version 1.2, schema 3, an empty outbox and sync idle, the line ends in 'API 1.2
  // · schema v3 · outbox 0 · sync idle'.
  return [
    `Kalvio ${appConfig.appVersion}`,
    `API ${health ? (health.version ?? '') : 'offline'}`,
    `schema v${schema}`,
    `outbox ${outbox}`,
    `sync ${syncStatus}`,
  ].join(' · ');
}

/**
 * Two halves take 97 per cent of the row, so the gap between them has to fit into the other 3, or
 * the second card wraps: a row of 1000 leaves 30.
 */
function StateCard({ title, isWide, children }: { title: string; isWide: boolean; children: ReactNode }) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <Card style={[isWide ? styles.half : styles.full, { gap: spacing.md }]}>
      <Text style={[typography.titleSm, { color: colors.onSurface }]}>{title}</Text>
      {children}
    </Card>
  );
}

/**
 * Only the fill is set here; the caller picks the text and icon colours that go with it, such as
 * onWarningContainer on warningContainer.
 */
function Note({ fill, children }: { fill: string; children: ReactNode }) {
  const { radius, spacing } = useTheme().theme;
  return (
    <View
      style={[
        styles.note,
        { gap: spacing.sm, padding: spacing.md, borderRadius: radius.sm, backgroundColor: fill },
      ]}
    >
      {children}
    </View>
  );
}

/**
 * Nothing is loading here: the two Skeletons stay for as long as the card is shown.
 */
function LaunchPreview() {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  return (
    <View style={{ gap: spacing.sm }}>
      <View style={[styles.note, { gap: spacing.md }]}>
        <View style={[styles.tile, { borderRadius: radius.sm, backgroundColor: colors.primary }]}>
          <DecorativeIcon name="sys-heart-pulse" size={24} color={colors.onPrimary} appearance="glyph" />
        </View>
        <View style={styles.text}>
          <Text style={[typography.titleMd, { color: colors.onSurface }]}>Kalvio</Text>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {t('systemStates.loadingSchedule')}
          </Text>
        </View>
      </View>
      <Skeleton height={44} />
      <Skeleton height={34} />
    </View>
  );
}

/**
 * minWidth 0 lets a long text shrink and break beside the icon or tile instead of pushing the row
 * wider on the web.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
  half: { width: '48.5%' },
  full: { width: '100%' },
  note: { flexDirection: 'row', alignItems: 'center' },
  tile: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  text: { flex: 1, minWidth: 0 },
});
