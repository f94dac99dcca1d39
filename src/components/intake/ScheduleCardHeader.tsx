import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { AvatarImage } from '@/design/avatars/avatarImages';
import type { Palette } from '@/design/palettes';
import { useTheme } from '@/design/theme';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import { codeWord } from '@/domain/records/storedTexts';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { Avatar } from '../members/Avatar';
import { IntakeStatusBadge } from './IntakeStatusBadge';

export interface ScheduleCardHeaderProps {
  timeLabel: string;
  /** As the caller's display mode writes it. */
  memberName?: string;
  memberInitials?: string;
  memberAvatarSource?: AvatarImage | null;
  /** Only "AVATAR_ONLY" makes a difference here. */
  memberDisplayMode?: MemberNameDisplayMode;
  /** In any case; what is not known counts as planned. */
  status: string;
  takenAtTime?: string;
  slotId?: string;
  takenAnimationNonce?: number;
  isPet?: boolean;
  /** Wins over the label of a dependent. */
  isPrivate?: boolean;
  dependentLabel?: string;
}

function statusColor(status: string, colors: Palette): string {
  switch (status) {
    case 'MISSED':
      return colors.error;
    case 'TAKEN':
      return colors.onSurfaceVariant;
    case 'PRN':
      return colors.secondary;
    default:
      return colors.primary;
  }
}

/** The first line of an intake's card: when, for whom, and how it stands. */
export function ScheduleCardHeader({
  timeLabel,
  memberName,
  memberInitials,
  memberAvatarSource,
  memberDisplayMode,
  status,
  takenAtTime,
  slotId,
  takenAnimationNonce,
  isPet = false,
  isPrivate = false,
  dependentLabel,
}: ScheduleCardHeaderProps) {
  const { colors, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const name = codeWord(status);
  const missed = name === 'MISSED';
  const accent = statusColor(name, colors);

  const member = () => {
    if (memberDisplayMode === 'AVATAR_ONLY') {
      return (
        <Avatar
          name={memberName ?? ''}
          initials={memberInitials}
          source={memberAvatarSource}
          size={22}
          isPet={isPet}
          bordered={false}
        />
      );
    }
    if (!memberName) return null;
    return <Text style={[typography.labelMd, styles.member, { color: accent }]}>{`· ${memberName}`}</Text>;
  };

  const chip = () => {
    if (isPrivate) {
      return (
        <View style={[styles.chip, { borderRadius: radius.full, backgroundColor: colors.surfaceHigh }]}>
          <DecorativeIcon name="sys-security" size={11} color={colors.onSurfaceVariant} />
          <Text style={[typography.labelSm, { color: colors.onSurfaceVariant }]}>
            {t('scheduleCard.private')}
          </Text>
        </View>
      );
    }
    if (!dependentLabel) return null;
    const [fill, text] = isPet
      ? [colors.warningContainer, colors.onWarningContainer]
      : [colors.secondaryContainer, colors.onSecondaryContainer];
    return (
      <View style={[styles.chip, { borderRadius: radius.full, backgroundColor: fill }]}>
        <Text style={[typography.labelSm, { color: text }]}>{dependentLabel}</Text>
      </View>
    );
  };

  return (
    <View style={styles.line}>
      <View style={styles.whenAndWho}>
        <View
          style={[
            styles.time,
            {
              borderRadius: radius.xs,
              backgroundColor: missed ? colors.errorContainer : colors.glass.denseBadgeFill,
            },
          ]}
        >
          <Text
            style={[
              typography.labelMd,
              typography.tabular,
              styles.timeText,
              { color: missed ? colors.onErrorContainer : accent },
            ]}
          >
            {name === 'PRN' ? t('intakeStatus.prn') : timeLabel}
          </Text>
        </View>
        {member()}
      </View>
      {chip()}
      <View style={styles.status}>
        <IntakeStatusBadge
          status={status}
          takenAtTime={takenAtTime}
          isPet={isPet}
          slotId={slotId}
          takenAnimationNonce={takenAnimationNonce}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Whose medicine it is never gives way: what finds no room beside the name goes to the next line.
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  whenAndWho: { flexDirection: 'row', alignItems: 'center', gap: 6, flexShrink: 1 },
  status: { flexShrink: 1, marginLeft: 'auto' },
  time: { flexShrink: 0, paddingHorizontal: 8, paddingVertical: 2 },
  timeText: { fontWeight: '700' },
  member: { flexShrink: 1 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 0,
    gap: 3,
    paddingHorizontal: 7,
    paddingVertical: 2,
  },
});
