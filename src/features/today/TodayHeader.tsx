import { StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/components/controls/FittedText';
import { PressArea } from '@/components/controls/PressArea';
import { GlassBar } from '@/components/layout/GlassBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, IconButton, KalvioIcon, useBreakpoint, useTheme } from '@/design';
import type { AuthMode, SyncStatus } from '@/store/storeState';
import { cappedCount } from './cappedCount';
import { syncChipLook } from './syncChip';

const APP_ICON_SIZE = 38;
const SMALLEST_TITLE = 0.78;
const CHIP_REACH = { top: 12, bottom: 12, left: 4, right: 4 };

export interface TodayHeaderProps {
  selectedDateIso: string;
  today: string;
  spaceName: string;
  authMode: AuthMode;
  syncStatus: SyncStatus;
  isSyncing: boolean;
  /** Changes that wait to be sent. */
  outboxCount: number;
  unreadCount: number;
  notificationsOpen: boolean;
  /** Signs in again when the session has expired, else synchronises. */
  onPressSync: () => void;
  onOpenNotifications: () => void;
}

/** The line above the day that stays when the day scrolls. */
export function TodayHeader({
  selectedDateIso,
  today,
  spaceName,
  authMode,
  syncStatus,
  isSyncing,
  outboxCount,
  unreadCount,
  notificationsOpen,
  onPressSync,
  onOpenNotifications,
}: TodayHeaderProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { isCompact } = useBreakpoint();
  const { t, locale } = useAppTranslation('today');
  const date = formatShortDateLocalized(selectedDateIso, locale);
  const subtitle = `Orvane · ${spaceName}`;

  return (
    <GlassBar
      edge="top"
      style={[
        styles.header,
        {
          gap: spacing.sm,
          paddingHorizontal: isCompact ? spacing.lg : spacing.xl,
          paddingVertical: spacing.sm,
        },
      ]}
    >
      {isCompact && (
        <KalvioIcon name="app-icon" size={APP_ICON_SIZE} appearance="3d" accessibilityLabel="Kalvio" />
      )}
      <View style={styles.titles}>
        <FittedText
          role="heading"
          aria-level={1}
          minimumScale={SMALLEST_TITLE}
          style={[isCompact ? typography.headlineSm : typography.headlineMd, { color: colors.onSurface }]}
        >
          {selectedDateIso === today ? t('header.todayWithDate', { date }) : date}
        </FittedText>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>
      </View>
      <SyncChip
        authMode={authMode}
        syncStatus={syncStatus}
        isSyncing={isSyncing}
        outboxCount={outboxCount}
        onPress={onPressSync}
      />
      <Bell unreadCount={unreadCount} active={notificationsOpen} onPress={onOpenNotifications} />
    </GlassBar>
  );
}

interface SyncChipProps
  extends Pick<TodayHeaderProps, 'authMode' | 'syncStatus' | 'isSyncing' | 'outboxCount'> {
  onPress: () => void;
}

function SyncChip({ authMode, syncStatus, isSyncing, outboxCount, onPress }: SyncChipProps) {
  const { opacity, radius } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const { label, tone, icon } = syncChipLook(authMode, syncStatus);
  return (
    <PressArea
      testID="today-sync-chip"
      reach={CHIP_REACH}
      onPress={onPress}
      aria-busy={isSyncing}
      style={[styles.chip, { borderRadius: radius.full }, isSyncing && { opacity: opacity.subtle }]}
    >
      <Badge label={label === '409' ? label : t(label, { count: outboxCount })} tone={tone} icon={icon} />
    </PressArea>
  );
}

interface BellProps {
  unreadCount: number;
  active: boolean;
  onPress: () => void;
}

function Bell({ unreadCount, active, onPress }: BellProps) {
  const { colors, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <View style={styles.bell}>
      <IconButton
        icon="nav-notifications"
        testID="today-notifications-btn"
        accessibilityLabel={
          unreadCount > 0
            ? t('header.notificationsWithCount', { count: unreadCount })
            : t('header.notifications')
        }
        active={active}
        onPress={() => onPress()}
      />
      {unreadCount > 0 && (
        <View
          aria-hidden
          testID="today-notifications-badge"
          style={[styles.count, { borderRadius: radius.full, backgroundColor: colors.error }]}
        >
          <Text
            // The circle does not grow with the letters.
            allowFontScaling={false}
            style={[typography.labelSm, styles.countText, { color: colors.onError }]}
          >
            {cappedCount(unreadCount, 9)}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
  },
  titles: restOfRow(90),
  chip: { flexShrink: 0 },
  // The button is larger than its picture, which a phone's narrow line has no room for.
  bell: { marginHorizontal: -8 },
  count: {
    position: 'absolute',
    top: 2,
    right: 2,
    minWidth: 18,
    height: 18,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    pointerEvents: 'none',
  },
  countText: { letterSpacing: 0, fontWeight: '600' },
});
