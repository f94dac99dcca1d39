import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, IntakeStatusBadge, MedicationFormTile, useTheme } from '@/design';
import { canViewerMarkSlot } from '@/domain/members/access';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import { formatDoseLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import { openScreen } from '@/shell/navigation/openScreen';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { type DiaryEntry, timeOf } from './diary';
import { entryDetail } from './entryDetail';

interface EntryCardProps {
  entry: DiaryEntry;
  viewer: FamilyMember | undefined;
  markedBy: FamilyMember | undefined;
}

/** One intake of the diary. */
export function EntryCard({ entry, viewer, markedBy }: EntryCardProps) {
  const { theme } = useTheme();
  const { colors, spacing, typography } = theme;
  const { t, locale } = useAppTranslation('report');
  const { slot, course, member } = entry;
  const canUndo = (slot.status === 'TAKEN' || slot.status === 'MISSED') && canViewerMarkSlot(viewer, member);
  const dose = course && formatDoseLabel(resolveSlotDoseAmount(course, slot), course.doseUnit, locale);
  const undo = () => startSaving(() => useKalvioStore.getState().undoSlotTaken(slot.id));
  return (
    <Card padded={false} testID={`history-${slot.id}`}>
      <PressArea
        onPress={() => openScreen({ pathname: '/intake/[id]', params: { id: slot.id } })}
        ringInside
        style={{ gap: spacing.sm, padding: spacing.md }}
      >
        <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
          <WhenAndWho entry={entry} />
          <IntakeStatusBadge status={slot.status} />
        </View>
        <View style={[styles.line, { gap: spacing.md }]}>
          <MedicationFormTile form={course?.form ?? 'TABLET'} size={38} iconSize={20} />
          <View style={styles.texts}>
            <Text style={[typography.titleSm, { color: colors.onSurface }]}>
              {[course?.name ?? t('history.medicineFallback'), dose].filter(Boolean).join(' · ')}
            </Text>
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
              {entryDetail(slot, markedBy, locale)}
            </Text>
          </View>
        </View>
      </PressArea>
      {canUndo && (
        <View style={{ marginTop: -spacing.sm, paddingBottom: spacing.xs }}>
          <Button size="sm" variant="ghost" icon="restore" label={t('history.undoBtn')} onPress={undo} />
        </View>
      )}
    </Card>
  );
}

function WhenAndWho({ entry: { slot, member } }: { entry: DiaryEntry }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const displayMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  const time = timeOf(slot) ?? 'PRN';
  const color =
    slot.status === 'MISSED'
      ? colors.error
      : slot.status === 'PRN'
        ? colors.secondary
        : colors.onSurfaceVariant;
  const isAvatarOnly = displayMode === 'AVATAR_ONLY' && member !== undefined;
  const name = member ? formatMemberDisplayName(member, displayMode) : t('history.memberFallback');
  return (
    <View style={[styles.line, styles.whenAndWho, { gap: spacing.sm }]}>
      <Text style={[typography.labelLg, typography.tabular, styles.shrinking, { color }]}>
        {isAvatarOnly ? time : `${time} · ${name}`}
      </Text>
      {isAvatarOnly && <MemberAvatar member={member} size={20} bordered={false} />}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  wrapping: { flexWrap: 'wrap' },
  whenAndWho: { flexGrow: 1, flexShrink: 1 },
  shrinking: { flexShrink: 1 },
});
