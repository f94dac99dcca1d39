/*
 * Draws the notification inbox in a modal layer: a surface placed and sized by placeInbox, holding
 * a header, filter tabs, a scrolling list and, at times, a clear button. The items come in ready,
 * pass through the chosen filter and then groupNotificationInboxSections, and each section becomes
 * a heading with its rows. The state kept here serves the display alone: the greatest height so
 * far, the filter, the reminder being acknowledged and the clock value for relative times.
 * Reading, clearing and opening go to the callbacks, and what they change shows once the caller
 * passes new props.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { FittedText } from '@/components/controls/FittedText';
import { CloseArea } from '@/components/layout/CloseArea';
import { ModalLayer } from '@/components/layout/ModalLayer';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useNowTimeHHmm, useTodayIso } from '@/core/useClock';
import { Badge, Button, EmptyState, GlassSurface, IconButton, useTheme } from '@/design';
import {
  formatRelativeNotificationTime,
  groupNotificationInboxSections,
  type InboxSection,
} from '@/notifications/inboxFeed';
import type { InboxItem } from '@/notifications/types';
import { settled } from '@/store/inBackground';
import { cappedCount } from '../cappedCount';
import { type InboxFilter, InboxFilterTabs } from './InboxFilterTabs';
import { InboxItemRow } from './InboxItemRow';
import { placeInbox } from './inboxPlacement';

/**
 * The header puts tile, title, badge and buttons in one row, and the title is the part that gives
 * way. This is the floor given to FittedText for it.
 */
const SMALLEST_TITLE = 0.7;

export interface NotificationCenterSheetProps {
  visible: boolean;
  onClose: () => void;
  /** Unread ones first, then the newest. */
  items: readonly InboxItem[];
  /**
   * Stands for all items, not for the filtered ones, so the badge stays the same when another tab
   * is chosen.
   */
  unreadCount: number;
  /** Received notifications are kept, which can be cleared. */
  hasLocalLog: boolean;
  onPressItem: (item: InboxItem) => void;
  /** A promise is waited for. */
  onAckFamilyReminder: (familyReminderId: string) => unknown;
  /**
   * The chosen filter is not passed on, so the caller also marks items which the filter hides at
   * that moment.
   */
  onMarkAllRead: () => void;
  onClearLog: () => void;
}

/** The app's inbox: a panel beside the bell where the window is wide, else a sheet from below. */
export function NotificationCenterSheet({ visible, ...inbox }: NotificationCenterSheetProps) {
  const { t } = useAppTranslation('ui');
  return (
    <ModalLayer
      visible={visible}
      label={t('notifications.title')}
      onRequestClose={inbox.onClose}
      coversStatusBar
    >
      <Surface {...inbox} />
    </ModalLayer>
  );
}

/**
 * ModalLayer alone needs `visible`; everything below it gets the rest.
 */
type OpenInboxProps = Omit<NotificationCenterSheetProps, 'visible'>;

function Surface(inbox: OpenInboxProps) {
  const { colors, radius } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { width, height } = useWindowDimensions();
  // For example, a window of 1000 by 800 without insets gives a panel 430 wide, 68 from the top
  // and at most 624 high: 800 × 0.78 is less than the 704 of room.
  const place = placeInbox({ width, height, insets: useSafeAreaInsets() });
  // It never shrinks while it is open: the filters would slip away from under the finger.
  const [tallest, setTallest] = useState(0);
  // Used for the outer view and again for the glass, whose own borderRadius is 0, so both have the
  // same outline. A sheet rests on the lower edge and rounds its upper corners only.
  const corners = place.isPanel
    ? { borderRadius: radius.xl }
    : { borderTopLeftRadius: radius.xxl, borderTopRightRadius: radius.xxl };

  // Each layout feeds its height back as minHeight: after 500 and then 300 for a shorter list,
  // `tallest` is still 500. Setting an unchanged number draws nothing anew, so this comes to rest.
  // The cap by maxHeight matters when the window gets lower while the inbox is open, since a
  // greater minHeight would win over maxHeight. CloseArea is a later sibling, and the surface's
  // zIndex keeps the inbox in front of it.
  return (
    <View
      style={[
        styles.backdrop,
        place.isPanel
          ? [styles.panelBackdrop, { paddingTop: place.top }]
          : [styles.sheetBackdrop, { backgroundColor: colors.scrim }],
      ]}
    >
      {/* The glass lets a little through, which must not be letters of the screen behind it. */}
      <View
        testID="notification-center"
        onLayout={({ nativeEvent }) => setTallest((former) => Math.max(former, nativeEvent.layout.height))}
        style={[
          styles.surface,
          corners,
          {
            width: place.width,
            minHeight: Math.min(tallest, place.maxHeight),
            maxHeight: place.maxHeight,
            backgroundColor: colors.surface,
          },
        ]}
      >
        <GlassSurface
          depth="panel"
          borderRadius={0}
          style={[styles.glass, corners, { paddingBottom: place.innerSpaceBelow }]}
        >
          {!place.isPanel && <View style={[styles.handle, { backgroundColor: colors.outlineVariant }]} />}
          <Inbox {...inbox} isPanel={place.isPanel} />
        </GlassSurface>
      </View>
      <CloseArea label={t('notifications.closeA11y')} onClose={inbox.onClose} />
    </View>
  );
}

interface InboxProps extends OpenInboxProps {
  /**
   * Decides where the read-all button stands: in the header of a panel, or in the heading of the
   * unread section of a sheet.
   */
  isPanel: boolean;
}

/** It is there only while the centre is open, so each opening starts with everything. */
function Inbox({
  isPanel,
  items,
  unreadCount,
  hasLocalLog,
  onClose,
  onPressItem,
  onAckFamilyReminder,
  onMarkAllRead,
  onClearLog,
}: InboxProps) {
  const { t, locale } = useAppTranslation('ui');
  const [filter, setFilter] = useState<InboxFilter>('ALL');
  // Holds a single id, so pressing a second reminder moves the busy mark there, even if the first
  // is still being sent.
  const [acknowledgingId, setAcknowledgingId] = useState<string | null>(null);
  const today = useTodayIso();
  const nowMs = useNowMs(items);

  const shown = filter === 'ALL' ? items : items.filter((item) => item.category === filter);
  const sections = groupNotificationInboxSections(shown, today, locale);
  // With nothing unread this is `false`, which React draws as nothing. In a sheet it goes with the
  // section keyed 'UNREAD', so a filter that leaves no such section leaves no button either.
  const readAll = unreadCount > 0 && (
    <Button
      label={t('notifications.readAll')}
      accessibilityLabel={t('notifications.markAllReadA11y')}
      variant="ghost"
      size="sm"
      testID="inbox-read-all"
      onPress={() => onMarkAllRead()}
    />
  );

  // The async wrapper turns a plain result or a throw into a promise for `settled`. If A is
  // pressed and then B before A has ended, the end of A finds B's id and leaves it; the end of B
  // sets null.
  const acknowledge = async (reminderId: string) => {
    setAcknowledgingId(reminderId);
    await settled(async () => onAckFamilyReminder(reminderId));
    // Another one may be under way by now.
    setAcknowledgingId((current) => (current === reminderId ? null : current));
  };

  // The tabs get the unfiltered items, the list only the filtered sections. The null check on
  // acknowledgingId keeps a row whose familyReminderId is null from looking busy while nothing is
  // under way.
  return (
    <>
      <Header unreadCount={unreadCount} readAll={isPanel && readAll} onClose={onClose} />
      <InboxFilterTabs items={items} active={filter} onSelect={setFilter} />
      <ScrollView style={styles.scroll} contentContainerStyle={styles.list}>
        {sections.length === 0 && (
          <EmptyState
            icon="nav-notifications"
            title={t(filter === 'ALL' ? 'notifications.emptyAllTitle' : 'notifications.emptyCategoryTitle')}
            description={t('notifications.emptyBody')}
          />
        )}
        {sections.map((section) => (
          <View key={section.key} style={styles.section}>
            <SectionHeading section={section} readAll={!isPanel && section.key === 'UNREAD' && readAll} />
            {section.items.map((item) => (
              <InboxItemRow
                key={item.id}
                item={item}
                time={formatRelativeNotificationTime(item.createdAtMs, nowMs, today, locale)}
                isAcknowledging={acknowledgingId !== null && item.familyReminderId === acknowledgingId}
                onPress={() => onPressItem(item)}
                onAcknowledge={acknowledge}
              />
            ))}
          </View>
        ))}
      </ScrollView>
      {hasLocalLog && (
        <View style={styles.footer}>
          <Button
            label={t('notifications.clearHistory')}
            variant="ghost"
            size="sm"
            testID="inbox-clear-log"
            onPress={() => onClearLog()}
          />
        </View>
      )}
    </>
  );
}

interface HeaderProps {
  unreadCount: number;
  /**
   * The button or `false`; the header itself doesn't know about panel and sheet.
   */
  readAll: ReactNode;
  onClose: () => void;
}

/**
 * At 0 the badge is left out; otherwise its label comes from cappedCount with 99 as the limit.
 */
function Header({ unreadCount, readAll, onClose }: HeaderProps) {
  const { colors, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  return (
    <View style={styles.header}>
      <View style={[styles.tile, { borderRadius: radius.sm, backgroundColor: colors.primarySoft }]}>
        <DecorativeIcon name="nav-notifications" size={26} color={colors.primary} />
      </View>
      <FittedText
        role="heading"
        aria-level={2}
        minimumScale={SMALLEST_TITLE}
        style={[typography.titleLg, styles.title, { color: colors.onSurface }]}
      >
        {t('notifications.title')}
      </FittedText>
      {unreadCount > 0 && (
        <View>
          <Badge tone="error" label={cappedCount(unreadCount, 99)} />
        </View>
      )}
      <View style={styles.headerEnd}>
        {readAll}
        <IconButton icon="sys-close" accessibilityLabel={t('common.close')} onPress={() => onClose()} />
      </View>
    </View>
  );
}

interface SectionHeadingProps {
  section: InboxSection;
  readAll: ReactNode;
}

/**
 * The number beside the title counts what the filter has left in this section, so it can be lower
 * than the header's badge.
 */
function SectionHeading({ section: { key, title, items }, readAll }: SectionHeadingProps) {
  const { colors, typography } = useTheme().theme;
  const color = key === 'UNREAD' ? colors.primary : colors.onSurfaceVariant;
  return (
    <View style={styles.sectionHeading}>
      <Text role="heading" aria-level={3} style={[typography.labelMd, styles.sectionTitle, { color }]}>
        {title}
      </Text>
      <Text style={[typography.labelMd, typography.tabular, { color: colors.onSurfaceVariant }]}>
        {items.length}
      </Text>
      <View style={styles.headerEnd}>{readAll}</View>
    </View>
  );
}

/** The time at the last change of what is shown. Read while drawing, it would stay at that of the first drawing. */
function useNowMs(items: readonly InboxItem[]): number {
  const minute = useNowTimeHHmm();
  // Date.now is passed as a function, so React calls it for the first drawing only.
  const [nowMs, setNowMs] = useState(Date.now);
  // Runs when the minute turns and when another items array comes in. Without `items`, a
  // notification that arrives at 10:05:40 would be measured against a time read at 10:05:00 and
  // lie in the future. A caller that builds a new array at each drawing doesn't cause a loop,
  // because this state sits below the caller.
  useEffect(() => setNowMs(Date.now()), [minute, items]);
  return nowMs;
}

/**
 * `glass` and `scroll` may both shrink, so once the surface reaches its maxHeight the list scrolls
 * while header, tabs and footer stay in view. The automatic left margin of `headerEnd` pushes the
 * buttons to the end of their row.
 */
const styles = StyleSheet.create({
  backdrop: { flex: 1 },
  panelBackdrop: { alignItems: 'flex-end', paddingRight: 20, backgroundColor: 'rgba(0, 24, 24, 0.16)' },
  sheetBackdrop: { justifyContent: 'flex-end' },
  surface: { zIndex: 1 },
  glass: { flexGrow: 1, flexShrink: 1 },
  handle: { alignSelf: 'center', width: 40, height: 4, borderRadius: 2, marginTop: 10 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 16, paddingBottom: 10 },
  tile: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  title: { flexShrink: 1 },
  headerEnd: { flexDirection: 'row', alignItems: 'center', marginLeft: 'auto' },
  scroll: { flexGrow: 1, flexShrink: 1 },
  list: { gap: 16, paddingHorizontal: 16, paddingVertical: 12 },
  section: { gap: 8 },
  sectionHeading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  sectionTitle: { textTransform: 'uppercase', fontWeight: '700' },
  footer: { alignItems: 'center', paddingTop: 4 },
});
