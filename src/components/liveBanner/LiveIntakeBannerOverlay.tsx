import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import type { Moment } from '@/domain/intakes/slotMoment';
import type { LiveIntakeBannerPayload } from '@/notifications/types';
import { ModalLayer } from '../layout/ModalLayer';
import { BannerActions } from './BannerActions';
import { BannerHeader, BannerMedicine } from './BannerTexts';
import { SnoozeChoices } from './SnoozeChoices';

interface LiveIntakeBannerOverlayProps {
  /** Nothing is drawn without one. */
  payload: LiveIntakeBannerPayload | null;
  /** The intake's own moment, where it is known: an alarm may ring ahead of it. */
  dueAt?: Moment | null;
  /** The app's message, such as that the intake before this one is marked: behind the layer nobody can read it. */
  notice?: string | null;
  onMarkTaken: (slotId: string) => void;
  /** Time and date are the moment to which the intake moves. */
  onSnooze: (slotId: string, timeHHmm: string, minutes: number, dateIso: string) => void;
  onOpenDetails: (slotId: string) => void;
  onDismiss: () => void;
}

/** Announces an intake that is due, above whatever screen is open. It stays until the payload is taken away. */
export function LiveIntakeBannerOverlay({ payload, dueAt, ...actions }: LiveIntakeBannerOverlayProps) {
  const { t } = useAppTranslation('ui');
  return (
    <ModalLayer
      visible={payload !== null}
      label={payload ? `${t('liveBanner.timeToTake')}: ${payload.medicationName}` : ''}
      onRequestClose={actions.onDismiss}
      coversStatusBar
    >
      {/* Another intake starts with its choices closed: a press meant for the former one must not hit it. */}
      {payload && <BannerCard key={payload.slotId} payload={payload} dueAt={dueAt} {...actions} />}
    </ModalLayer>
  );
}

interface BannerCardProps extends Omit<LiveIntakeBannerOverlayProps, 'payload'> {
  payload: LiveIntakeBannerPayload;
}

function BannerCard({ payload, dueAt, notice, ...actions }: BannerCardProps) {
  const { onMarkTaken, onSnooze, onOpenDetails, onDismiss } = actions;
  const { elevation, isDark, radius, typography } = useTheme().theme;
  const [choosesSnooze, setChoosesSnooze] = useState(false);
  const { slotId } = payload;

  const act = (action: () => void) => () => {
    setChoosesSnooze(false);
    action();
  };

  return (
    <View style={styles.backdrop}>
      {/* Always there: a browser reads out only what comes into it later. */}
      <View role="status" aria-live="polite" style={styles.notice}>
        {notice ? (
          <Text style={[typography.bodyMd, styles.noticeText, { borderRadius: radius.md }]}>{notice}</Text>
        ) : null}
      </View>
      <View
        testID="live-intake-banner-card"
        style={[
          styles.card,
          elevation.lg,
          { borderRadius: radius.xxl, backgroundColor: isDark ? '#0B4646' : '#006262' },
        ]}
      >
        <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
          <BannerHeader payload={payload} onClose={act(onDismiss)} />
          <BannerMedicine payload={payload} />
          <BannerActions
            medicationName={payload.medicationName}
            choosesSnooze={choosesSnooze}
            onTake={act(() => onMarkTaken(slotId))}
            onSnooze={() => setChoosesSnooze(!choosesSnooze)}
            onDetails={payload.isTest ? undefined : act(() => onOpenDetails(slotId))}
          />
          {choosesSnooze && (
            <SnoozeChoices
              dueAt={dueAt}
              onChoose={(minutes, { timeHHmm, dateIso }) =>
                act(() => onSnooze(slotId, timeHHmm, minutes, dateIso))()
              }
            />
          )}
        </ScrollView>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 18,
    paddingVertical: 32,
    backgroundColor: 'rgba(6, 26, 26, 0.72)',
  },
  card: {
    width: '100%',
    maxWidth: 420,
    maxHeight: '100%',
    borderWidth: 1.5,
    borderColor: 'rgba(255, 255, 255, 0.34)',
    borderTopColor: 'rgba(255, 255, 255, 0.62)',
  },
  // Behind the card where both are high: nothing on it may be covered or move.
  notice: { position: 'absolute', top: 32, marginHorizontal: 18, pointerEvents: 'none' },
  noticeText: { padding: 12, backgroundColor: '#2D3131', color: '#FFFFFF', textAlign: 'center' },
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { padding: 18, gap: 14 },
});
