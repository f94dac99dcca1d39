/*
 * Shows how the server answered and what this device holds. The check itself belongs to the
 * caller: health, error and isChecking come in through server, and the button only calls its check
 * again. The lines on the server's parts and its catalogue appear when an answer holds them, an
 * error appears as a banner, and the block on local data stays in each case.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Badge, type BadgeProps } from '@/components/controls/Badge';
import { Button } from '@/components/controls/Button';
import { FittedText } from '@/components/controls/FittedText';
import { Banner } from '@/components/layout/Banner';
import { Card } from '@/components/layout/Card';
import { restOfRow } from '@/components/layout/restOfRow';
import { appConfig } from '@/core/appConfig';
import { getLocaleMeta } from '@/core/languages';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { hasKeystore } from '@/platform/secureStore';
import type { DeviceData } from './useDeviceData';
import type { HealthCheck } from './useHealthCheck';

interface ServerCardProps {
  /**
   * The same object serves the button in the screen's header, so both start the same check and
   * this card shows its result.
   */
  server: HealthCheck;
  data: DeviceData;
}

export function ServerCard({ server, data }: ServerCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('ui');
  const { health, error, isChecking, check } = server;
  // A field that the server left out counts as false: undefined gives 'Off'.
  const onOff = (configured?: boolean) => (configured ? 'OK' : 'Off');

  // The order matters: an answer at hand wins over an error, and only with neither does the badge
  // say that the check is under way. It does not look at isChecking, so during a repeated check it
  // still goes by health and error.
  const status = (): BadgeProps => {
    if (health) {
      return { tone: 'success', label: t('systemStates.statusOnline', { version: health.version ?? '' }) };
    }
    return error
      ? { tone: 'error', label: t('systemStates.statusOffline') }
      : { tone: 'neutral', label: t('systemStates.statusChecking') };
  };
  const muted = [typography.bodySm, { color: colors.onSurfaceVariant }];

  // The record count is grouped by the rules of the chosen language, so 12345 reads 12,345 in
  // English; a catalogue without a count shows 0. hasKeystore changes the title over the local
  // data, not the numbers.
  return (
    <Card style={{ gap: spacing.md }}>
      <View style={[styles.top, { gap: spacing.sm }]}>
        <View style={styles.server}>
          <Text style={[typography.titleMd, { color: colors.onSurface }]}>
            {t('systemStates.apiServerTitle')}
          </Text>
          <FittedText minimumScale={0.8} style={[typography.monoMd, { color: colors.onSurfaceVariant }]}>
            {appConfig.apiBaseUrl}
          </FittedText>
        </View>
        <Badge {...status()} />
      </View>
      {health && (
        <Text style={muted}>
          {t('systemStates.serverMeta', {
            db: health.db ?? '',
            smtp: onOff(health.smtpConfigured),
            ocr: onOff(health.rapidOcrConfigured),
          })}
        </Text>
      )}
      {health?.catalog && (
        <Text style={muted}>
          {/* The digits are grouped, so the number goes in as text. */}
          {t('systemStates.catalogRecords').replace(
            '{{count}}',
            (health.catalog.totalRecords ?? 0).toLocaleString(getLocaleMeta(locale).bcp47),
          )}
        </Text>
      )}
      {error && <Banner tone="warning" title={t('systemStates.networkServerTitle')} message={error} />}
      <View
        style={{
          padding: spacing.md,
          gap: spacing.xs,
          borderRadius: radius.sm,
          backgroundColor: colors.surfaceContainer,
        }}
      >
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>
          {t(hasKeystore ? 'systemStates.localStorageTitle' : 'systemStates.browserStorageTitle')}
        </Text>
        <Text style={muted}>
          {t('systemStates.localStorageMeta', {
            schema: data.schema,
            members: data.members,
            cabinet: data.cabinet,
            courses: data.courses,
            outbox: data.outbox,
          })}
        </Text>
      </View>
      <Button
        size="sm"
        variant="tonal"
        icon="sys-sync"
        label={t('systemStates.checkHealthBtn')}
        loading={isChecking}
        onPress={() => void check()}
      />
    </Card>
  );
}

/**
 * The row may wrap, so on a narrow card the badge can move to a line of its own below the address.
 */
const styles = StyleSheet.create({
  top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start' },
  server: restOfRow(200),
});
