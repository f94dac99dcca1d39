import { useSegments } from 'expo-router';
import { FeedbackFabOverlay } from '@/components/feedback/FeedbackFabOverlay';
import { kalvioApi } from '@/data/server/kalvioApi';
import { accessTokenOf, accountKeyFor, identityOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

/** The way to the developer, from the screen that is open. */
export function Feedback() {
  const segments = useSegments();
  const isUsed = useKalvioStore(({ authMode }) => authMode !== 'unauthenticated');
  const writerId = useKalvioStore((state) => (isUsed ? accountKeyFor(state) : null));
  const accountEmail = useKalvioStore((state) => identityOf(state)?.email);
  const isCovered = useKalvioStore(
    ({ liveIntakeBanner, apkDownload }) => liveIntakeBanner !== null || apkDownload.promptVisible,
  );
  const open = useKalvioStore((state) => state.feedbackModalOpen);
  const setFeedbackModalOpen = useKalvioStore((state) => state.setFeedbackModalOpen);
  const showToast = useKalvioStore((state) => state.showToast);
  return (
    <FeedbackFabOverlay
      currentScreen={screenOf(segments)}
      buttonVisible={isUsed && !isCovered}
      open={open}
      onOpenChange={setFeedbackModalOpen}
      writerId={writerId}
      accountEmail={accountEmail}
      onSend={(message) =>
        kalvioApi.submitFeedback(message, accessTokenOf(useKalvioStore.getState()) ?? undefined)
      }
      onToast={showToast}
    />
  );
}

/** The route, not the address: that of an invitation holds its code, which lets anybody into the family. */
function screenOf(segments: readonly string[]): string {
  return `/${segments.filter((segment) => !segment.startsWith('(')).join('/')}`;
}
