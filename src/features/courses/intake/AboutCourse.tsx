import { router } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type { Course } from '@/domain/records/course';
import { durationText, scheduleText } from './courseTexts';
import { FactRow } from './FactRow';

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
  const { colors, opacity, radius, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="link"
      hitSlop={14}
      onPress={() => router.push({ pathname: '/course/[id]', params: { id: courseId } })}
      style={({ pressed }) => [
        { borderRadius: radius.xs },
        pressed && { opacity: opacity.pressed },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <Text style={[typography.labelLg, { color: colors.primary }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
});
