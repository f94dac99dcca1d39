import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { rowDivider, rowLine, SettingsRowTexts } from '@/components/settings/rowParts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { MedicationFormTile, SettingsGroup, SettingsIconTile, SettingsRow, useTheme } from '@/design';
import { isCoursePrivateToOwner } from '@/domain/members/access';
import type { Course } from '@/domain/records/course';
import { getCourseStatusLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { openScreen } from '@/shell/navigation/openScreen';
import { courseLine, isCourseLow, remainingText } from './courseLine';
import type { MemberAccess } from './memberAccess';

/** The member's courses, as far as the viewer may see them. */
export function CoursesGroup({ member, access }: { member: FamilyMember; access: MemberAccess }) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const { canSeeSchedule, canAddCourse, isSelfView, visibleCourses } = access;
  const today = useTodayIso();
  const count = visibleCourses.filter((course) => courseStatusOn(course, today) === 'ACTIVE').length;
  const title = t('memberDetail.groups.activeCourses', { count });
  if (!canSeeSchedule) {
    return (
      <SettingsGroup title={title}>
        <View style={rowLine}>
          <SettingsIconTile icon="sys-eye-off" />
          <View style={styles.texts}>
            <Text style={[typography.titleSm, { color: colors.onSurface }]}>{t('privacy.hiddenTitle')}</Text>
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
              {t('privacy.hiddenLongDescription', { name: member.name })}
            </Text>
          </View>
        </View>
      </SettingsGroup>
    );
  }
  return (
    <SettingsGroup title={title}>
      {visibleCourses.length === 0 && (
        <View style={rowLine}>
          <SettingsIconTile icon="sched-regular" />
          <Text style={[typography.bodyMd, styles.texts, { color: colors.onSurfaceVariant }]}>
            {t('memberDetail.noActiveCourses')}
          </Text>
        </View>
      )}
      {visibleCourses.map((course, index) => (
        <CourseRow
          key={course.id}
          course={course}
          isOnlyMine={isSelfView && isCoursePrivateToOwner(course, member)}
          isLast={!canAddCourse && index === visibleCourses.length - 1}
        />
      ))}
      {canAddCourse && (
        <SettingsRow
          isLast
          icon="sys-add"
          iconTone="primary"
          title={t('memberDetail.addCourseRow')}
          onPress={() => openScreen({ pathname: '/course/new', params: { memberId: member.id } })}
          testID="member-add-course"
        />
      )}
    </SettingsGroup>
  );
}

interface CourseRowProps {
  course: Course;
  isOnlyMine: boolean;
  isLast: boolean;
}

function CourseRow({ course, isOnlyMine, isLast }: CourseRowProps) {
  const { theme } = useTheme();
  const { colors, typography } = theme;
  const { t, locale } = useAppTranslation('family');
  const today = useTodayIso();
  const status = courseStatusOn(course, today);
  const details = [
    status !== 'ACTIVE' && getCourseStatusLabel(status, locale),
    courseLine(course, today, locale),
    isOnlyMine && t('memberDetail.onlyYouTag'),
  ];
  return (
    <PressArea
      onPress={() => openScreen({ pathname: '/course/[id]', params: { id: course.id } })}
      ringInside
      style={[rowLine, rowDivider(theme, isLast)]}
    >
      <MedicationFormTile form={course.form} />
      <SettingsRowTexts title={course.name} subtitle={details.filter(Boolean).join(' · ')}>
        <Text style={[typography.labelLg, { color: isCourseLow(course) ? colors.warning : colors.success }]}>
          {remainingText(course.remainingUnits, locale)}
        </Text>
      </SettingsRowTexts>
      <DecorativeIcon name="sys-chevron-right" size={18} color={colors.onSurfaceVariant} appearance="glyph" />
    </PressArea>
  );
}

const styles = StyleSheet.create({ texts: { flex: 1, minWidth: 0 } });
