import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner, ToggleSwitch, useTheme } from '@/design';
import { isCoursePrivateToOwner, isDependentMember } from '@/domain/members/access';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { CourseView } from './useCourse';

/** Who sees the course: its owner decides, and what concerns a dependent is open to those who care for him. */
export function PrivacyBlock({ course, member, viewer }: Omit<CourseView, 'mayManage'>) {
  const { t } = useAppTranslation('cabinet');
  if (!member) return null;
  if (isDependentMember(member)) {
    return <Banner icon="fam-group" message={t('courseDetail.privacy.dependentBanner')} />;
  }
  return member.id === viewer?.id ? (
    <PrivacySwitch courseId={course.id} isPrivate={isCoursePrivateToOwner(course, member)} />
  ) : null;
}

function PrivacySwitch({ courseId, isPrivate }: { courseId: string; isPrivate: boolean }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');

  const setPrivate = (hide: boolean) => {
    const { setCourseVisibility, showToast } = useKalvioStore.getState();
    const saved = setCourseVisibility(courseId, hide ? 'PRIVATE' : 'SHARED');
    showToast(t(hide ? 'courseDetail.privacy.toastPrivate' : 'courseDetail.privacy.toastShared'));
    saved.catch(() => showToast(t('wizard.errors.saveFailed')));
  };

  return (
    <View
      style={[
        styles.box,
        {
          gap: spacing.sm,
          padding: spacing.md,
          borderRadius: radius.md,
          borderColor: colors.outlineVariant,
        },
      ]}
    >
      <View style={[styles.header, { gap: spacing.sm }]}>
        <DecorativeIcon name={isPrivate ? 'sys-security' : 'fam-group'} size={20} color={colors.primary} />
        <Text style={[typography.titleSm, styles.title, { color: colors.onSurface }]}>
          {t(isPrivate ? 'courseDetail.privacy.privateHeader' : 'courseDetail.privacy.sharedHeader')}
        </Text>
      </View>
      <ToggleSwitch
        label={t('courseDetail.privacy.toggleLabel')}
        subtitle={t(
          isPrivate ? 'courseDetail.privacy.subtitlePrivate' : 'courseDetail.privacy.subtitleShared',
        )}
        value={isPrivate}
        onValueChange={setPrivate}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderWidth: 1 },
  header: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
});
