import { StyleSheet, Text, View } from 'react-native';
import { restOfRow } from '@/components/layout/restOfRow';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, IntakeActionButton, MedicationFormTile, useTheme } from '@/design';
import type { PrnAvailability } from '@/domain/intakes/asNeeded';
import { canViewerMarkSlot, isDependentMember } from '@/domain/members/access';
import { firstWord } from '@/domain/members/firstWord';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { Course } from '@/domain/records/course';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import { formatDoseLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import type { RemindRequest } from '../todayTypes';

interface PrnCourseCardProps extends PrnAvailability {
  course: Course;
  member: FamilyMember | undefined;
  currentUser: FamilyMember | undefined;
  memberNameDisplayMode: MemberNameDisplayMode;
  /** Its member marks his intakes himself and can be reminded. */
  canRemind: boolean;
  onLogPrn: (courseId: string) => void;
  onRemind: (request: RemindRequest) => void;
}

/** A medicine that is taken when it is needed, as far as its limits allow. */
export function PrnCourseCard(props: PrnCourseCardProps) {
  const { course, member, memberNameDisplayMode, takenToday } = props;
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const { schedule } = course;
  const name = member ? formatMemberDisplayName(member, memberNameDisplayMode) : t('common.youFallback');
  return (
    <Card testID={`prn-card-${course.id}`} tone="low" style={styles.card}>
      <View style={styles.line}>
        <Badge tone="secondary" icon="sched-prn" label={t('timeline.prn.badge')} />
        {member && memberNameDisplayMode === 'AVATAR_ONLY' ? (
          <MemberAvatar member={member} size={22} bordered={false} />
        ) : (
          <Text style={[typography.labelMd, styles.name, { color: colors.onSurfaceVariant }]}>
            {`· ${name}`}
          </Text>
        )}
        {takenToday > 0 && (
          <View style={styles.atEnd}>
            <Badge tone="success" label={t('timeline.prn.todayCount', { count: takenToday })} />
          </View>
        )}
      </View>
      <View style={[styles.line, { gap: spacing.md }]}>
        <MedicationFormTile form={course.form} />
        <View style={styles.texts}>
          <Text style={[typography.titleMd, { color: colors.onSurface }]}>{course.name}</Text>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {formatDoseLabel(course.doseAmount, course.doseUnit, locale)}
            {schedule.kind === 'PRN' &&
              t('timeline.prn.maxIntervalSuffix', {
                hours: formatNumberLocalized(schedule.minIntervalHours, 2, locale),
              })}
          </Text>
        </View>
      </View>
      <View style={styles.line}>
        <PrnAction {...props} />
      </View>
    </Card>
  );
}

function PrnAction({
  course,
  member,
  currentUser,
  canRemind,
  onLogPrn,
  onRemind,
  ...availability
}: PrnCourseCardProps) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  if (canViewerMarkSlot(currentUser, member)) {
    const dependentName = member && isDependentMember(member) ? firstWord(member.name) : null;
    const hint = prnHint(availability);
    return (
      <>
        <IntakeActionButton
          kind="take"
          about={course.name}
          testID={`prn-log-btn-${course.id}`}
          label={dependentName ? t('actions.forMember', { name: dependentName }) : t('actions.taken')}
          accessibilityLabel={
            dependentName ? t('actions.markForMemberA11y', { name: dependentName }) : t('actions.taken')
          }
          disabled={!availability.allowedNow}
          onPress={() => onLogPrn(course.id)}
        />
        {hint && (
          <Text style={[typography.bodySm, styles.texts, { color: colors.onSurfaceVariant }]}>
            {t(hint.key, hint.values)}
          </Text>
        )}
      </>
    );
  }
  if (member && canRemind) {
    return (
      <IntakeActionButton
        kind="remind"
        about={course.name}
        onPress={() => onRemind({ targetMemberName: member.name, medicationName: course.name })}
      />
    );
  }
  return <Badge label={t('timeline.prn.viewOnly')} />;
}

/** Why the next intake must wait. */
function prnHint({ allowedNow, reachedDailyLimit, takenToday, maxPerDay, nextAllowedTime }: PrnAvailability) {
  if (allowedNow) return null;
  if (reachedDailyLimit) {
    return { key: 'timeline.prn.dailyLimit', values: { taken: takenToday, max: maxPerDay } } as const;
  }
  return nextAllowedTime && ({ key: 'timeline.prn.notBefore', values: { time: nextAllowedTime } } as const);
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 14 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
  atEnd: { marginLeft: 'auto' },
  texts: restOfRow(120),
});
