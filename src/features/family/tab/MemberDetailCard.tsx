import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { restOfRow } from '@/components/layout/restOfRow';
import { formatFullDateLocalized, formatShortDateLocalized } from '@/core/dates';
import { formatDecimalLocalized, formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, resolveCareEventIcon, useTheme } from '@/design';
import {
  canViewerSeeCourse,
  hasAnyVisibleScheduleForViewer,
  isDependentMember,
} from '@/domain/members/access';
import { getCareEventLabel, getCourseStatusLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { courseStatusOn } from '@/domain/schedule/courseStatus';
import { openScreen } from '@/shell/navigation/openScreen';
import { latestWeight } from '../latestWeight';
import { MemberPortrait } from '../MemberPortrait';
import type { FamilyView } from './familyView';
import { getRoleSubtitle } from './getRoleSubtitle';
import { MemberNameLine } from './MemberNameLine';
import { memberHref } from './memberHref';

const AVATAR_SIZE = 64;

interface MemberProps {
  member: FamilyMember;
  family: FamilyView;
}

/** What the family knows of one member, beside the list on a wide window. */
export function MemberDetailCard({ member, family }: MemberProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const isVisible = hasAnyVisibleScheduleForViewer(family.viewer, member, family.courses);
  return (
    <Card tone="glass" testID="family-member-detail" style={{ gap: spacing.md }}>
      <View style={[styles.line, styles.wrapping, { gap: spacing.md }]}>
        <MemberPortrait member={member} size={AVATAR_SIZE} />
        <View style={styles.who}>
          <MemberNameLine member={member} style={typography.headlineSm} />
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {getRoleSubtitle(member, family.members, locale)}
          </Text>
        </View>
        <Button
          size="sm"
          variant="outline"
          label={t('tab.detail.fullProfile')}
          onPress={() => openScreen(memberHref(member))}
        />
      </View>
      {member.role === 'PET_NO_DEVICE' && <WeightPanel member={member} family={family} />}
      {isVisible ? (
        <>
          <CoursePanels member={member} family={family} />
          <CareEventPanels member={member} family={family} />
        </>
      ) : (
        <DetailPanel
          icon="sys-security"
          title={t('privacy.hiddenTitle')}
          text={t('privacy.hiddenShortDescription', { name: member.name })}
        />
      )}
      <MemberActions member={member} viewer={family.viewer} isVisible={isVisible} />
    </Card>
  );
}

function WeightPanel({ member, family }: MemberProps) {
  const { t, locale } = useAppTranslation('family');
  const latest = latestWeight(family.weightRecords, member.id);
  const weight = latest && formatDecimalLocalized(latest.weightKg, 2, locale);
  const date = latest && formatFullDateLocalized(latest.dateIso, locale);
  return (
    <DetailPanel
      title={latest ? t('tab.detail.weightValue', { weight }) : t('tab.detail.weightControl')}
      text={latest ? t('tab.detail.lastMeasurement', { date }) : t('tab.detail.addFirstWeightHint')}
      buttonLabel={t('tab.detail.chartAndAddWeight')}
      onPress={() => openScreen({ pathname: '/family/pet/[id]/weight', params: { id: member.id } })}
    />
  );
}

function CoursePanels({ member, family: { viewer, courses, today } }: MemberProps) {
  const { t, locale } = useAppTranslation('family');
  return courses
    .filter(
      (course) =>
        course.memberId === member.id &&
        course.status !== 'ARCHIVED' &&
        canViewerSeeCourse(viewer, course, member),
    )
    .map((course) => (
      <DetailPanel
        key={course.id}
        title={course.name}
        text={t('tab.detail.courseRemainingStatus', {
          remaining: formatNumberLocalized(course.remainingUnits, 2, locale),
          packSize: formatNumberLocalized(course.packSize, 2, locale),
          status: getCourseStatusLabel(courseStatusOn(course, today), locale),
        })}
        buttonLabel={t('tab.detail.courseBtn')}
        onPress={() => openScreen({ pathname: '/course/[id]', params: { id: course.id } })}
      />
    ));
}

function CareEventPanels({ member, family }: MemberProps) {
  const { t, locale } = useAppTranslation('family');
  return family.careEvents
    .filter(({ memberId, status }) => memberId === member.id && status === 'SCHEDULED')
    .map(({ id, type, title, dateIso, timeIso }) => (
      <DetailPanel
        key={id}
        icon={resolveCareEventIcon(type)}
        title={`${getCareEventLabel(type, locale)}: ${title}`}
        text={[formatShortDateLocalized(dateIso, locale), timeIso].filter(Boolean).join(' · ')}
        buttonLabel={t('tab.detail.eventBtn')}
        onPress={() => openScreen({ pathname: '/care-event/[id]', params: { id } })}
      />
    ));
}

interface DetailPanelProps {
  icon?: string;
  title: string;
  text: string;
  buttonLabel?: string;
  onPress?: () => void;
}

function DetailPanel({ icon, title, text, buttonLabel, onPress }: DetailPanelProps) {
  const { colors, spacing, typography } = useTheme().theme;
  return (
    <Card tone="low" style={[styles.line, { gap: spacing.md, padding: spacing.md }]}>
      {icon && <DecorativeIcon name={icon} size={24} color={colors.primary} />}
      <View style={styles.texts}>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>{title}</Text>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{text}</Text>
      </View>
      {buttonLabel && onPress && (
        <Button
          size="sm"
          variant="tonal"
          label={buttonLabel}
          accessibilityLabel={`${buttonLabel}: ${title}`}
          onPress={() => onPress()}
        />
      )}
    </Card>
  );
}

interface MemberActionsProps {
  member: FamilyMember;
  viewer: FamilyMember | undefined;
  isVisible: boolean;
}

function MemberActions({ member, viewer, isVisible }: MemberActionsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const params = { memberId: member.id };
  return (
    <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
      {member.id === viewer?.id && !isDependentMember(member) && (
        <Button
          variant="secondary"
          icon="sys-security"
          label={t('tab.detail.privacyBtn')}
          onPress={() => openScreen('/profile/privacy')}
        />
      )}
      {isVisible && (
        <>
          <Button
            variant="outline"
            icon="sys-report"
            label={t('common.doctorReport')}
            onPress={() => openScreen({ pathname: '/report/doctor', params })}
          />
          <Button
            variant="tonal"
            icon="fam-care-event"
            label={t('tab.detail.careEventBtn')}
            onPress={() => openScreen({ pathname: '/care-event/new', params })}
          />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  who: restOfRow(220),
  texts: { flex: 1, minWidth: 0 },
});
