import { router } from 'expo-router';
import { useShallow } from 'zustand/react/shallow';
import { AchievementUnlockModal } from '@/components/achievements/AchievementUnlockModal';
import { ToastSnackbar } from '@/components/layout/ToastSnackbar';
import { LiveIntakeBannerOverlay } from '@/components/liveBanner/LiveIntakeBannerOverlay';
import { useAppTranslation } from '@/core/useAppTranslation';
import { isCareSlotId } from '@/notifications/slotIdentifiers';
import { awaitedMomentOf, withPresentDose } from '@/store/reminders/liveBanner';
import { useKalvioStore } from '@/store/useKalvioStore';
import { startSaving } from '../saving/startSaving';
import { appServices } from '../shellServices';
import { Feedback } from './Feedback';
import { InAppUpdateOverlay } from './InAppUpdateOverlay';
import { createLiveBannerActions } from './liveBannerActions';

const bannerActions = createLiveBannerActions(appServices, router);

/** The layers above every screen, the topmost last. Each follows its member of the store. */
export function AppShellOverlays() {
  return (
    <>
      <Toast />
      <UnlockedAchievement />
      <LiveIntakeBanner />
      <InAppUpdateOverlay />
      <Feedback />
    </>
  );
}

function Toast() {
  const message = useKalvioStore((state) => state.toastMessage);
  const undoSlotId = useKalvioStore((state) => state.lastUndoSlotId);
  const { t } = useAppTranslation('ui');
  const undo = undoSlotId
    ? {
        actionLabel: t('intakeActions.undo'),
        onAction: () => startSaving(() => useKalvioStore.getState().undoSlotTaken(undoSlotId)),
      }
    : {};
  return <ToastSnackbar message={message} {...undo} />;
}

function UnlockedAchievement() {
  const achievementId = useKalvioStore((state) => state.recentUnlockedAchievement);
  const dismiss = useKalvioStore((state) => state.dismissAchievementModal);
  return <AchievementUnlockModal achievementId={achievementId} onClose={dismiss} />;
}

function LiveIntakeBanner() {
  const payload = useKalvioStore(
    useShallow(({ liveIntakeBanner, snapshot }) =>
      liveIntakeBanner ? withPresentDose(snapshot, liveIntakeBanner) : null,
    ),
  );
  const dueAt = useKalvioStore(
    // A care event still to come is not put off from its own time: it is only announced again.
    useShallow(({ snapshot }) =>
      payload && !isCareSlotId(payload.slotId) ? awaitedMomentOf(snapshot, payload.slotId) : null,
    ),
  );
  const notice = useKalvioStore((state) => state.toastMessage);
  return (
    <LiveIntakeBannerOverlay
      payload={payload}
      dueAt={dueAt}
      notice={notice}
      onMarkTaken={bannerActions.take}
      onSnooze={bannerActions.snooze}
      onOpenDetails={bannerActions.openDetails}
      onDismiss={bannerActions.dismiss}
    />
  );
}
