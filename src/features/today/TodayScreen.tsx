import { useDeferredValue, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useBreakpoint, useTheme } from '@/design';
import { shownSyncStatus } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AddButton } from './AddButton';
import { TodayFocusBar } from './focus/TodayFocusBar';
import { TodayFocusSheet } from './focus/TodayFocusSheet';
import { useFocusSheet } from './focus/useFocusSheet';
import { NotificationCenterSheet } from './inbox/NotificationCenterSheet';
import { useTodayInbox } from './inbox/useTodayInbox';
import { TodayContent, useSettledSyncStatus } from './TodayContent';
import { TodayHeader } from './TodayHeader';
import { TodayQuickActionsSheet } from './TodayQuickActionsSheet';
import { TodaySnoozeSheet } from './timeline/TodaySnoozeSheet';
import {
  openHistory,
  openIntake,
  openNewCareEvent,
  openNewCourse,
  openScanner,
  openSignIn,
  reschedule,
  synchronise,
} from './todayActions';
import { useTodayDay } from './useTodayDay';
import { useTodayFamily } from './useTodayFamily';
import { listMonthDays, monthOf, shiftMonth } from './week/monthGrid';
import { TodayMonthCalendarModal } from './week/TodayMonthCalendarModal';
import { TodayWeekPager } from './week/TodayWeekPager';

/** Lets the last buttons be scrolled clear of the floating ones. */
const SPACE_BELOW = { narrow: 112, wide: 96 };

/** One day of the family: what is to be taken, by whom, and what has been. */
export function TodayScreen() {
  const { spacing } = useTheme().theme;
  const { isCompact } = useBreakpoint();
  const insets = useSafeAreaInsets();
  const spaceName = useKalvioStore((state) => state.snapshot.spaceName);
  const authMode = useKalvioStore((state) => state.authMode);
  const isSyncing = useKalvioStore((state) => state.syncStatus === 'syncing');
  const settled = useSettledSyncStatus();
  // A longer word while it synchronises, each minute perhaps, would move "Taken" away from under the finger.
  const syncStatus = useKalvioStore((state) => shownSyncStatus({ ...state, syncStatus: settled }));
  const outboxCount = useKalvioStore((state) => state.outbox.length);
  const ensureSlotsForDate = useKalvioStore((state) => state.ensureSlotsForDate);
  const setSelectedDate = useKalvioStore((state) => state.setSelectedDate);
  const setTodayQuickFilter = useKalvioStore((state) => state.setTodayQuickFilter);

  const family = useTodayFamily();
  const day = useTodayDay(family);
  const inbox = useTodayInbox(family.currentUser);
  const focus = useFocusSheet(family);
  const [monthOpen, setMonthOpen] = useState(false);
  const [monthCursor, setMonthCursor] = useState(() => monthOf(day.selectedDateIso));
  const [quickActionsOpen, setQuickActionsOpen] = useState(false);
  const [snoozeSlotId, setSnoozeSlotId] = useState<string | null>(null);
  // They are closed at first, and the day is seen sooner without them.
  const drawsSheets = useDeferredValue(true, false);

  const { selectedDateIso, today } = day;
  useEffect(() => ensureSlotsForDate(selectedDateIso), [ensureSlotsForDate, selectedDateIso]);

  const sideSpace = isCompact ? spacing.lg : spacing.xl;
  const block = [styles.block, { paddingHorizontal: sideSpace }];
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <TodayHeader
        selectedDateIso={selectedDateIso}
        today={today}
        spaceName={spaceName}
        authMode={authMode}
        syncStatus={syncStatus}
        isSyncing={isSyncing}
        outboxCount={outboxCount}
        unreadCount={inbox.sheet.unreadCount}
        notificationsOpen={inbox.sheet.visible}
        onPressSync={syncStatus === 'auth_expired' ? openSignIn : synchronise}
        onOpenNotifications={inbox.open}
      />
      <ScrollView
        testID="today-scroll"
        contentContainerStyle={[
          styles.scrolled,
          { paddingBottom: isCompact ? SPACE_BELOW.narrow : SPACE_BELOW.wide },
        ]}
      >
        <View style={[block, styles.pager]}>
          <TodayWeekPager
            selectedDateIso={selectedDateIso}
            today={today}
            intakeSlots={day.nearSlots}
            medsById={family.medsById}
            membersById={family.membersById}
            currentUser={family.currentUser}
            shownMemberIds={family.shownMemberIds}
            onSelectDate={setSelectedDate}
            onOpenMonth={() => {
              setMonthCursor(monthOf(selectedDateIso));
              setMonthOpen(true);
            }}
          />
          <TodayFocusBar
            activeMembersCount={family.activeMembers.length}
            todayQuickFilter={family.todayQuickFilter}
            focusMembers={family.focusMembers}
            focusMemberIds={family.focusMemberIds}
            supervisedMembers={family.supervisedMembers}
            viewOnlyAdults={family.viewOnlyAdults}
            memberNameDisplayMode={family.memberNameDisplayMode}
            onSelectFilter={setTodayQuickFilter}
            onOpenFocusSheet={focus.open}
          />
        </View>
        <View style={block}>
          <TodayContent family={family} day={day} outboxCount={outboxCount} onSnooze={setSnoozeSlotId} />
        </View>
      </ScrollView>
      <AddButton onPress={openNewCourse} onLongPress={() => setQuickActionsOpen(true)} />

      {drawsSheets && (
        <>
          <TodayMonthCalendarModal
            visible={monthOpen}
            monthCursor={monthCursor}
            monthDays={listMonthDays(monthCursor)}
            selectedDateIso={selectedDateIso}
            onShiftMonth={(delta) => setMonthCursor((cursor) => shiftMonth(cursor, delta))}
            onSelectDate={setSelectedDate}
            onClose={() => setMonthOpen(false)}
          />
          <TodayFocusSheet
            {...focus.sheet}
            supervisedMembers={family.supervisedMembers}
            viewOnlyAdults={family.viewOnlyAdults}
            privateAdults={family.privateAdults}
          />
          <TodaySnoozeSheet
            snoozeSlotId={snoozeSlotId}
            intakeSlots={day.nearSlots}
            medsById={family.medsById}
            today={today}
            nowTime={day.nowTime}
            onReschedule={reschedule}
            onOpenDetails={openIntake}
            onClose={() => setSnoozeSlotId(null)}
          />
          <TodayQuickActionsSheet
            visible={quickActionsOpen}
            onClose={() => setQuickActionsOpen(false)}
            onNewCourse={openNewCourse}
            onScan={openScanner}
            onNewCareEvent={openNewCareEvent}
            onHistory={openHistory}
          />
          <NotificationCenterSheet {...inbox.sheet} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  scrolled: { gap: 14, paddingTop: 12 },
  block: { width: '100%', maxWidth: 1280, alignSelf: 'center' },
  pager: { gap: 10 },
});
