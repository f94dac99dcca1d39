import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useNowTimeHHmm, useTodayIso } from '@/core/useClock';
import { Badge, Button, Card, MedicationFormTile, useTheme } from '@/design';
import { courseStock } from '@/domain/cabinet/courseStock';
import { findLinkedCabinetMedicine } from '@/domain/cabinet/links';
import type { Course } from '@/domain/records/course';
import { getUnitLabel } from '@/domain/records/labels';
import { formatDoseInForce } from '@/domain/schedule/doseInForce';
import { formatCourseScheduleSummary } from '@/domain/schedule/summary';
import { openScreen } from '@/shell/navigation/openScreen';
import { useKalvioStore } from '@/store/useKalvioStore';
import { courseBadge } from './petBadges';
import { SectionTitle } from './SectionTitle';

export function PetCourses({ petId, courses }: { petId: string; courses: readonly Course[] }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const addCourse = () => openScreen({ pathname: '/course/new', params: { memberId: petId } });
  return (
    <View testID="pet-courses" style={{ gap: spacing.sm }}>
      <SectionTitle
        title={
          courses.length > 0
            ? t('pet.coursesSectionTitleCount', { count: courses.length })
            : t('pet.coursesSectionTitle')
        }
        actionLabel={t('pet.addCourseCta')}
        onAction={addCourse}
      />
      {courses.length === 0 && (
        <Card style={{ gap: spacing.md }}>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t('pet.emptyCoursesDescription')}
          </Text>
          <Button variant="tonal" icon="sys-add" label={t('pet.assignCourseBtn')} onPress={addCourse} />
        </Card>
      )}
      {courses.map((course) => (
        <CourseCard key={course.id} course={course} />
      ))}
    </View>
  );
}

function CourseCard({ course }: { course: Course }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const today = useTodayIso();
  const now = useNowTimeHHmm();
  const medicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const slots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const stock = courseStock(course, medicines);
  const { packSize } = findLinkedCabinetMedicine(medicines, course) ?? course;
  const badge = courseBadge(course, slots, { today, now, locale });
  return (
    <PressArea
      onPress={() => openScreen({ pathname: '/course/[id]', params: { id: course.id } })}
      style={{ borderRadius: radius.lg }}
    >
      <Card style={{ gap: spacing.md }}>
        <View style={[styles.line, { gap: spacing.md }]}>
          <MedicationFormTile form={course.form} />
          <View style={styles.texts}>
            <View style={[styles.line, styles.wrapping, { columnGap: spacing.sm }]}>
              <Text style={[typography.titleMd, styles.name, { color: colors.onSurface }]}>
                {course.name}
              </Text>
              <Badge label={formatDoseInForce(course, today, locale)} />
            </View>
            <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
              {formatCourseScheduleSummary(course, locale)}
            </Text>
          </View>
        </View>
        <View style={[styles.line, styles.wrapping, styles.footer, { columnGap: spacing.sm }]}>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {stock &&
              t('pet.courseRemaining', {
                remaining: formatNumberLocalized(stock.units, 2, locale),
                packSize: formatNumberLocalized(packSize, 2, locale),
                unit: getUnitLabel(stock.unit, locale),
              })}
          </Text>
          {badge && <Badge {...badge} />}
        </View>
      </Card>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap', rowGap: 4 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: { flexShrink: 1 },
  footer: { justifyContent: 'space-between' },
});
