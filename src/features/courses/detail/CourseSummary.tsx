import { StyleSheet, Text, View } from 'react-native';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useNowTimeHHmm, useTodayIso } from '@/core/useClock';
import { MedicationFormTile, useTheme } from '@/design';
import type { Course } from '@/domain/records/course';
import { getFormLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { formatDoseInForce } from '@/domain/schedule/doseInForce';
import { findNextIntake } from '@/domain/schedule/nextIntake';
import { formatCourseScheduleSummary } from '@/domain/schedule/summary';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CourseStatusBadge } from './CourseStatusBadge';
import { useMemberName } from './useMemberName';

interface CourseSummaryProps {
  course: Course;
  member: FamilyMember | undefined;
  /** Where no field shows it. */
  withDose?: boolean;
}

/** What a course is: its medicine, whose it is, how it is taken, when next, and what will change. */
export function CourseSummary({ course, member, withDose = false }: CourseSummaryProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { locale } = useAppTranslation('cabinet');
  const memberName = useMemberName(member);
  const today = useTodayIso();
  const details = [
    memberName,
    ...(withDose ? [formatDoseInForce(course, today, locale)] : []),
    formatCourseScheduleSummary(course, locale),
  ];
  return (
    <View style={{ gap: spacing.sm }}>
      <View style={styles.marks}>
        <MedicationFormTile form={course.form} size={44} iconSize={24} />
        <CourseStatusBadge course={course} />
      </View>
      <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
        {`${course.name} · ${getFormLabel(course.form, locale)}`}
      </Text>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{details.join(' · ')}</Text>
      <NextIntake course={course} />
      <ComingChange course={course} />
    </View>
  );
}

function NextIntake({ course }: { course: Course }) {
  const { colors, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const slots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const next = findNextIntake(course, slots, useTodayIso(), useNowTimeHHmm());
  if (!next) return null;

  const { daysAhead, dateIso, timeIso: time } = next;
  const when = () => {
    if (daysAhead === 0) return t('courseDetail.nextToday', { time });
    if (daysAhead === 1) return t('courseDetail.nextTomorrow', { time });
    return t('courseDetail.nextOnDate', { date: formatShortDateLocalized(dateIso, locale), time });
  };
  return (
    <Text style={[typography.labelLg, { color: colors.primary }]}>
      {t('courseDetail.nextIntakeLine', { when: when() })}
    </Text>
  );
}

/** The dose and schedule that hold from a later date on. */
export function ComingChange({ course }: { course: Course }) {
  const { colors, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const change = course.pendingUpdate;
  if (!change) return null;
  const from = t('courseDetail.fromDate.fromDate', {
    date: formatShortDateLocalized(change.effectiveDateIso, locale),
  });
  const dose = formatDoseInForce(course, change.effectiveDateIso, locale);
  const schedule = formatCourseScheduleSummary({ ...course, schedule: change.schedule }, locale);
  return (
    <Text testID="course-coming-change" style={[typography.labelLg, { color: colors.secondary }]}>
      {`${from}: ${dose} · ${schedule}`}
    </Text>
  );
}

const styles = StyleSheet.create({
  marks: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
});
