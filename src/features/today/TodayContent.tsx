import { type ReactNode, useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useBreakpoint } from '@/design';
import { useKalvioStore } from '@/store/useKalvioStore';
import { resolvePermissionIssue, startUpdate } from './bannerActions';
import { DesktopSlotInspector } from './panels/DesktopSlotInspector';
import { FamilyContextCard } from './panels/FamilyContextCard';
import { LowStockAlertCard } from './panels/LowStockAlertCard';
import { findLowStockMedicine } from './panels/lowStock';
import { type BannerKind, listBanners, TodayBanners } from './TodayBanners';
import { NextIntakeHero } from './timeline/NextIntakeHero';
import { TodayTimelineColumn } from './timeline/TodayTimelineColumn';
import {
  logPrn,
  markTaken,
  openCareEvent,
  openIntake,
  openMedicine,
  openNewCareEvent,
  openNewCourse,
  openSignIn,
  remind,
  skip,
  synchronise,
  toggleCareEvent,
  undo,
} from './todayActions';
import { findInspectedSlot } from './todayDay';
import { useBannersOnTop } from './useBannersOnTop';
import type { TodayDay } from './useTodayDay';
import type { TodayFamily } from './useTodayFamily';

const intakeHandlers = {
  onOpenDetails: openIntake,
  onMarkTaken: markTaken,
  onSkip: skip,
  onUndo: undo,
  onRemind: remind,
};
const dayHandlers = {
  onLogPrn: logPrn,
  onToggleCareEventDone: toggleCareEvent,
  onOpenCareEvent: openCareEvent,
  onAddCareEvent: openNewCareEvent,
  onAddCourse: openNewCourse,
};
const bannerHandlers = {
  onResolvePermissionIssue: resolvePermissionIssue,
  onStartUpdate: startUpdate,
  onRelogin: openSignIn,
  onRetrySync: synchronise,
};

interface TodayContentProps {
  family: TodayFamily;
  day: TodayDay;
  /** Changes that wait to be sent. */
  outboxCount: number;
  onSnooze: (slotId: string) => void;
}

/** The day's figures, notices and intakes: one below the other on a phone, side by side where there is room. */
export function TodayContent({ family, day, outboxCount, onSnooze }: TodayContentProps) {
  const { isCompact, isExpanded } = useBreakpoint();
  const cabinetMedicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const familySettings = useKalvioStore((state) => state.snapshot.familySettings);
  const lastTakenAnimation = useKalvioStore((state) => state.lastTakenAnimation);
  const [chosenSlotId, setChosenSlotId] = useState<string | null>(null);

  const { medications, medsById, membersById, members, currentUser, memberNameDisplayMode } = family;
  const inspectedSlot = findInspectedSlot(chosenSlotId, day.daySlots, day.nextSlot);
  const records = { medications, medsById, membersById, currentUser, memberNameDisplayMode };
  const handlers = { ...intakeHandlers, onSnooze };

  // The next intake is seen first, and the day around it a moment later.
  const drawsTimeline = useDeferredValue(true, false);
  // Judging the whole cabinet can wait until a marked intake is painted.
  const stocked = useDeferredValue(cabinetMedicines);
  const drawnBy = useDeferredValue(medications);
  const hero = <NextIntakeHero {...records} {...handlers} nextSlot={day.nextSlot} progress={day.progress} />;
  const lowStock = (
    <LowStockAlertCard
      lowStockMed={findLowStockMedicine(
        currentUser,
        stocked,
        drawnBy,
        members,
        familySettings,
        day.today,
        day.nowTime,
      )}
      memberNameDisplayMode={memberNameDisplayMode}
      onOpenCabinetItem={openMedicine}
    />
  );
  const timeline = drawsTimeline && (
    <TodayTimelineColumn
      {...records}
      {...handlers}
      {...dayHandlers}
      daySlots={day.daySlots}
      dayKey={`${day.selectedDateIso} ${family.todayQuickFilter}`}
      grouped={day.grouped}
      prnCourses={day.prnCourses}
      dayCareEvents={day.dayCareEvents}
      allIntakeSlots={day.nearSlots}
      cabinetMedicines={cabinetMedicines}
      prnDateIso={day.prnDateIso}
      today={day.today}
      nowTime={day.nowTime}
      isExpanded={isExpanded}
      inspectedSlotId={inspectedSlot?.id ?? null}
      lastTakenAnimation={lastTakenAnimation}
      onSelectSlot={isExpanded ? setChosenSlotId : openIntake}
    />
  );

  if (isCompact) {
    return (
      <BetweenBanners outboxCount={outboxCount}>
        {hero}
        {lowStock}
        {timeline}
      </BetweenBanners>
    );
  }
  return (
    <BetweenBanners outboxCount={outboxCount}>
      <View style={styles.columns}>
        <View style={[styles.column, isExpanded ? styles.share5 : styles.share7]}>{timeline}</View>
        <View style={[styles.column, isExpanded ? styles.share4 : styles.share5]}>
          {hero}
          <FamilyContextCard
            {...records}
            isExpanded={isExpanded}
            activeMembers={family.activeMembers}
            intakeSlots={day.nearSlots}
            selectedDateIso={day.selectedDateIso}
          />
          {lowStock}
        </View>
        {isExpanded && (
          <View style={[styles.column, styles.share3half]}>
            <DesktopSlotInspector
              {...records}
              {...handlers}
              inspectedSlot={inspectedSlot}
              cabinetMedicines={cabinetMedicines}
            />
          </View>
        )}
      </View>
    </BetweenBanners>
  );
}

/** Apart from the day, which a running download would draw anew with every step. */
function BetweenBanners({ outboxCount, children }: { outboxCount: number; children: ReactNode }) {
  const permissionHealth = useKalvioStore((state) => state.permissionHealth);
  const dismissedPermissionAlertKey = useKalvioStore((state) => state.dismissedPermissionAlertKey);
  const dismissPermissionAlert = useKalvioStore((state) => state.dismissPermissionAlert);
  const availableUpdate = useKalvioStore((state) => state.availableUpdate);
  const dismissedUpdateKey = useKalvioStore((state) => state.dismissedUpdateKey);
  const apkDownload = useKalvioStore((state) => state.apkDownload);
  const syncStatus = useSettledSyncStatus();
  const banners = {
    ...bannerHandlers,
    permissionHealth,
    dismissedPermissionAlertKey,
    onDismissPermissionAlert: dismissPermissionAlert,
    availableUpdate,
    dismissedUpdateKey,
    apkDownload,
    syncStatus,
    outboxCount,
  };
  const present = listBanners(banners);
  // The network comes and goes by itself, and the header tells of it too: that banner always stands below.
  const onTop = useBannersOnTop<BannerKind>(present.filter((kind) => kind !== 'offline'));
  return (
    <View style={styles.column}>
      <TodayBanners {...banners} kinds={onTop} />
      {children}
      <TodayBanners {...banners} kinds={present.filter((kind) => !onTop.includes(kind))} />
    </View>
  );
}

/** How the last synchronisation ended: its banner does not go and come back with each new try. */
export function useSettledSyncStatus() {
  const status = useKalvioStore((state) => state.syncStatus);
  // Today may be opened while the first one is still running.
  const [settled, setSettled] = useState(status === 'syncing' ? 'idle' : status);
  if (status !== 'syncing' && status !== settled) setSettled(status);
  return settled;
}

const styles = StyleSheet.create({
  column: { gap: 14, minWidth: 0 },
  columns: { flexDirection: 'row', alignItems: 'flex-start', gap: 20 },
  share7: { flex: 7 },
  share5: { flex: 5 },
  share4: { flex: 4 },
  share3half: { flex: 3.5 },
});
