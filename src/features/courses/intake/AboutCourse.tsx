import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import type { Course } from '@/domain/records/course';
import { openScreen } from '@/shell/navigation/openScreen';
import { durationText, scheduleText } from './courseTexts';
import { FactRow } from './FactRow';

const LINK_REACH = { top: 14, right: 14, bottom: 14, left: 14 };

/** The course as in force on the day of the intake, and the intake's note. */
export function AboutCourse({ course, note }: { course: Course; note: string | null | undefined }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  return (
    <Card style={{ gap: spacing.md }}>
      <View style={[styles.header, { gap: spacing.sm }]}>
        <Text
          role="heading"
          aria-level={2}
          style={[typography.titleMd, styles.title, { color: colors.onSurface }]}
        >
          {t('intakeDetail.aboutCourse')}
        </Text>
        <CourseLink label={t('intakeDetail.openCourse')} courseId={course.id} />
      </View>
      <FactRow label={t('intakeDetail.scheduleLabel')} value={scheduleText(course, locale)} />
      <FactRow label={t('intakeDetail.durationLabel')} value={durationText(course, locale)} />
      {note ? <FactRow label={t('intakeDetail.remarkLabel')} value={note} /> : null}
    </Card>
  );
}

function CourseLink({ label, courseId }: { label: string; courseId: string }) {
  const { colors, radius, typography } = useTheme().theme;
  return (
    <PressArea
      role="link"
      reach={LINK_REACH}
      onPress={() => openScreen({ pathname: '/course/[id]', params: { id: courseId } })}
      style={{ borderRadius: radius.xs }}
    >
      <Text style={[typography.labelLg, { color: colors.primary }]}>{label}</Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  title: restOfRow(90),
});
