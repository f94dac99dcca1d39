/*
 * Lets the user choose one visibility mode for his intakes and hide or share single courses. The
 * selected mode and the state of each course's switch are derived from the store on every render;
 * the only local state is whether the follow-up dialog is open. Choices are written to the store
 * through `startSaving`, and the screen then redraws from what the store holds. Going private
 * while some courses are shared on their own opens the dialog about those courses.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { TwoColumns } from '@/components/layout/TwoColumns';
import { ROW_SIDE_SPACE } from '@/components/settings/rowParts';
import { useAppTranslation } from '@/core/useAppTranslation';
import { ScreenHeader, SettingsGroup, SettingsIconTile, SettingsToggleRow, useTheme } from '@/design';
import {
  getEffectiveMemberVisibility,
  isCoursePrivateToOwner,
  isDependentMember,
} from '@/domain/members/access';
import type { Course } from '@/domain/records/course';
import type { IntakeVisibility } from '@/domain/records/enumerations';
import { safeGoBack } from '@/platform/navigation';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { HideCoursesDialog } from './privacy/HideCoursesDialog';
import { ModeRow } from './privacy/ModeRow';
import { scheduleLabel } from './privacy/scheduleLabel';

/**
 * The order here is the order of the radio rows, and the final entry is the one drawn with
 * `isLast`.
 */
const MODES: readonly IntakeVisibility[] = ['FAMILY_VIEW', 'FAMILY_SUPERVISED', 'PRIVATE'];
/** Keeps the last row clear of the feedback button. */
const SPACE_BELOW = 144;

/**
 * Gives the store's state at the moment of the call, without subscribing to it. Handlers use it
 * for actions, while what is drawn comes through the hooks below.
 */
const store = useKalvioStore.getState;

/** Who in the family sees the user's intakes. */
export function IntakePrivacyScreen() {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('profile');
  const members = useKalvioStore((state) => state.snapshot.members);
  const courses = useKalvioStore((state) => state.snapshot.medications);
  const { viewer } = useViewer();
  // Without a viewer the first mode is merely shown as selected. It cannot be saved by a press,
  // because `choose` returns early in that case.
  const selected = viewer ? getEffectiveMemberVisibility(viewer) : 'FAMILY_VIEW';
  // With no viewer the id is undefined and matches no course that names a member, so the group
  // shows its empty text instead of somebody else's courses.
  const ownCourses = courses.filter(
    ({ memberId, status }) => memberId === viewer?.id && status !== 'ARCHIVED',
  );
  // Used for the footnote alone: one dependent or more puts their names there, joined by commas,
  // and none leaves the general note.
  const dependents = members.filter((member) => !member.isArchived && isDependentMember(member));
  // Archived ones too: the family still reads their history.
  const sharedCourses = courses.filter(
    ({ memberId, visibility }) => memberId === viewer?.id && visibility === 'SHARED',
  );
  const [asksToHide, setAsksToHide] = useState(false);

  // The dialog does not wait for the mode to be saved. It is decided from the courses as they were
  // in the render that was pressed.
  const choose = (mode: IntakeVisibility) => {
    if (!viewer) return;
    startSaving(() => store().setMemberIntakeVisibility(viewer.id, mode));
    // All three conditions must hold. Choosing PRIVATE with two shared courses opens the dialog;
    // with none there is nothing to ask about, and for a dependent viewer it stays closed. Any
    // other mode sets the flag to false.
    setAsksToHide(mode === 'PRIVATE' && sharedCourses.length > 0 && !isDependentMember(viewer));
  };
  // The hidden case has to be tested first. Only a course that is still visible reaches the
  // comparison with the mode, and there a private profile means that the course is an exception to
  // it.
  const visibilityNote = (isHidden: boolean) => {
    if (isHidden) return t('privacy.courseHidden');
    // A course shared on its own does not follow a private profile.
    return selected === 'PRIVATE'
      ? t('main.courseVisibleToFamily', { ns: 'store' })
      : t('privacy.courseFollowsProfile');
  };
  // The switch stands for hidden, so on means that the family does not see the course. Its value
  // comes from the course and the viewer together, not from `visibility` alone, and a press writes
  // the opposite as an explicit SHARED or PRIVATE.
  const renderCourse = (course: Course, index: number) => {
    const isHidden = isCoursePrivateToOwner(course, viewer);
    return (
      <SettingsToggleRow
        key={course.id}
        icon={isHidden ? 'sys-eye-off' : 'sys-eye'}
        label={`${course.name} · ${scheduleLabel(course.schedule, locale)}`}
        subtitle={visibilityNote(isHidden)}
        value={isHidden}
        onValueChange={() =>
          startSaving(() => store().setCourseVisibility(course.id, isHidden ? 'SHARED' : 'PRIVATE'))
        }
        isLast={index === ownCourses.length - 1}
      />
    );
  };
  const dimmed = [typography.bodySm, { color: colors.onSurfaceVariant }];
  const renderCoursesGroup = () => (
    <View style={{ gap: spacing.sm }}>
      <SettingsGroup title={t('privacy.perCourseGroup')}>
        {ownCourses.length > 0 ? (
          ownCourses.map(renderCourse)
        ) : (
          <View style={[styles.empty, { gap: spacing.md }]}>
            <SettingsIconTile icon="sys-eye-off" />
            <Text style={[dimmed, styles.emptyText]}>{t('privacy.noActiveCourses')}</Text>
          </View>
        )}
      </SettingsGroup>
      <Text style={[dimmed, styles.footnote]}>
        {dependents.length > 0
          ? t('privacy.dependentsFootnote', { names: dependents.map(({ name }) => name).join(', ') })
          : t('privacy.privateFootnote')}
      </Text>
    </View>
  );
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader title={t('privacy.screenTitle')} onBack={() => safeGoBack(router, '/(tabs)/profile')} />
      <ScrollView contentContainerStyle={{ padding: spacing.lg, paddingBottom: SPACE_BELOW }}>
        <TwoColumns
          left={
            <SettingsGroup title={t('privacy.defaultVisibilityGroup')}>
              <View role="radiogroup" aria-label={t('privacy.defaultVisibilityGroup')}>
                {MODES.map((mode, index) => (
                  <ModeRow
                    key={mode}
                    mode={mode}
                    selected={mode === selected}
                    onSelect={() => choose(mode)}
                    isLast={index === MODES.length - 1}
                  />
                ))}
              </View>
            </SettingsGroup>
          }
          right={renderCoursesGroup()}
        />
      </ScrollView>
      <HideCoursesDialog visible={asksToHide} courses={sharedCourses} onClose={() => setAsksToHide(false)} />
    </SafeAreaView>
  );
}

/**
 * The empty state is padded by `ROW_SIDE_SPACE`, the side space of the settings rows. Its text
 * takes the width left by the icon and wraps within it.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  empty: { flexDirection: 'row', alignItems: 'center', padding: ROW_SIDE_SPACE },
  emptyText: { flex: 1, minWidth: 0 },
  footnote: { paddingHorizontal: 6 },
});
