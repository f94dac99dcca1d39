import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { AnimatedTakenCheckmark } from '@/design/gamification/AnimatedTakenCheckmark';
import { useTheme } from '@/design/theme';
import { extractTimeHHmm } from '@/domain/intakes/asNeeded';
import { codeWord } from '@/domain/records/storedTexts';
import { Badge, type BadgeTone } from '../controls/Badge';

interface IntakeStatusBadgeProps {
  /** In any case; what is not known counts as planned. */
  status: string;
  /** As stored: other versions wrote the whole date. */
  takenAtTime?: string;
  /** Shown for a planned intake. */
  scheduledTime?: string;
  isPet?: boolean;
  /** Together with the nonce, the mark that plays the animation once. */
  slotId?: string;
  takenAnimationNonce?: number;
}

interface StatusLook {
  tone: BadgeTone;
  icon: string;
  text: 'due' | 'missed' | 'snoozed' | 'skipped' | 'prn';
}

const statusLooks: ReadonlyMap<string, StatusLook> = new Map<string, StatusLook>([
  ['DUE', { tone: 'primary', icon: 'status-scheduled', text: 'due' }],
  ['MISSED', { tone: 'error', icon: 'status-missed', text: 'missed' }],
  ['SNOOZED', { tone: 'warning', icon: 'status-snoozed', text: 'snoozed' }],
  ['SKIPPED', { tone: 'neutral', icon: 'sys-cancel', text: 'skipped' }],
  ['PRN', { tone: 'secondary', icon: 'sched-prn', text: 'prn' }],
]);

export function IntakeStatusBadge({
  status,
  takenAtTime,
  scheduledTime,
  isPet = false,
  slotId,
  takenAnimationNonce,
}: IntakeStatusBadgeProps) {
  const { t } = useAppTranslation('ui');
  const name = codeWord(status);
  if (name === 'TAKEN') {
    return (
      <TakenPill
        label={
          takenAtTime
            ? t('intakeStatus.takenAt', { time: extractTimeHHmm(takenAtTime) })
            : t('intakeStatus.taken')
        }
        slotId={slotId}
        nonce={takenAnimationNonce}
      />
    );
  }
  const look = statusLooks.get(name);
  if (look) return <Badge tone={look.tone} icon={look.icon} label={t(`intakeStatus.${look.text}`)} />;
  return (
    <Badge icon={isPet ? 'fam-pet' : 'status-scheduled'} label={scheduledTime || t('intakeStatus.planned')} />
  );
}

/** A badge whose check mark pops when the intake has just been marked. */
function TakenPill({ label, slotId, nonce }: { label: string; slotId?: string; nonce?: number }) {
  const { colors, radius, typography } = useTheme().theme;
  return (
    <View style={[styles.pill, { borderRadius: radius.full, backgroundColor: colors.successContainer }]}>
      <View aria-hidden>
        <AnimatedTakenCheckmark slotId={slotId} animationNonce={nonce} size={18} />
      </View>
      <Text
        numberOfLines={1}
        style={[typography.labelMd, typography.tabular, styles.label, { color: colors.onSuccessContainer }]}
      >
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    flexShrink: 0,
    maxWidth: '100%',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 4,
  },
  label: { flexShrink: 1, fontWeight: '600' },
});
