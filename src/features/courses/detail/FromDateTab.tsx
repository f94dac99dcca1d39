import { StyleSheet, Text, View } from 'react-native';
import { addDays, formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, DatePickerField, useTheme } from '@/design';
import type { Course } from '@/domain/records/course';
import { getCourseStatusLabel, getFormLabel, getUnitLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { formatAmountsInForce, formatDoseInForce } from '@/domain/schedule/doseInForce';
import { ComingChange } from './CourseSummary';
import { applyQuickEdit, plannedTimes, type QuickEdit, quickEditFault } from './quickEdit';
import { useMemberName } from './useMemberName';

interface FromDateTabProps {
  course: Course;
  member: FamilyMember | undefined;
  /** What the edit tab holds will apply to the course as it is in force by then. */
  change: { dateIso: string; inForce: Course; edit: QuickEdit };
  effectiveDateIso: string;
  onChangeDate: (dateIso: string) => void;
  onApply: () => void;
}

export function FromDateTab({
  course,
  member,
  change: { dateIso, inForce, edit },
  effectiveDateIso,
  onChangeDate,
  onApply,
}: FromDateTabProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const memberName = useMemberName(member);
  const date = formatShortDateLocalized(effectiveDateIso, locale);
  const fault = quickEditFault(inForce, edit, effectiveDateIso, locale);
  const edited = { ...applyQuickEdit(inForce, edit, [], effectiveDateIso), pendingUpdate: null };
  // A change after the last day would never come. One that is planned, and keeps the course going, is replaced by this.
  const isOver = courseStatusOn({ ...edited, endDateIso: course.endDateIso }, dateIso) === 'COMPLETED';
  const newDose =
    course.schedule.kind === 'PRN'
      ? formatDoseInForce(edited, effectiveDateIso, locale)
      : t('courseDetail.fromDate.doseAtTimes', {
          dose: formatAmountsInForce(edited, effectiveDateIso, locale),
          unit: getUnitLabel(course.doseUnit, locale),
          times: plannedTimes(edit).join(', '),
        });
  return (
    <Card style={{ gap: spacing.lg }}>
      <View style={{ gap: spacing.xs }}>
        <Text style={[typography.labelLg, { color: colors.primary }]}>
          {t('courseDetail.fromDate.caption')}
        </Text>
        <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
          {course.name}
        </Text>
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {`${memberName} · ${getFormLabel(course.form, locale)}`}
        </Text>
        <ComingChange course={course} />
      </View>
      <DatePickerField
        label={t('courseDetail.fromDate.effectiveDateLabel')}
        testID="course-effective-date-btn"
        value={effectiveDateIso}
        onChange={onChangeDate}
      />
      <View style={[styles.boxes, { gap: spacing.sm }]}>
        <DoseBox
          caption={t('courseDetail.fromDate.beforeDate', { date })}
          text={formatDoseInForce({ ...course, pendingUpdate: null }, addDays(effectiveDateIso, -1), locale)}
        />
        <DoseBox
          isNew
          caption={t('courseDetail.fromDate.fromDate', { date })}
          text={isOver ? getCourseStatusLabel('COMPLETED', locale) : (fault ?? newDose)}
        />
      </View>
      <Button
        fullWidth
        disabled={isOver}
        label={t('courseDetail.fromDate.applyFromDate', { date })}
        onPress={onApply}
      />
    </Card>
  );
}

function DoseBox({ caption, text, isNew = false }: { caption: string; text: string; isNew?: boolean }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  return (
    <View
      style={[
        styles.box,
        {
          gap: spacing.xs,
          padding: spacing.md,
          borderRadius: radius.md,
          backgroundColor: isNew ? colors.primarySoft : colors.surfaceLow,
          borderColor: isNew ? colors.primary : colors.outlineVariant,
        },
      ]}
    >
      <Text style={[typography.labelMd, { color: isNew ? colors.primary : colors.onSurfaceVariant }]}>
        {caption}
      </Text>
      <Text style={[typography.titleMd, { color: colors.onSurface }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  boxes: { flexDirection: 'row' },
  box: { flex: 1, minWidth: 0, borderWidth: 1 },
});
