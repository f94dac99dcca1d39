import { StyleSheet, Text, View } from 'react-native';
import { restOfRow } from '@/components/layout/restOfRow';
import { formatShortDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, useTheme } from '@/design';
import type { IntakeSlot } from '@/domain/records/course';
import type { FamilyMember } from '@/domain/records/member';
import { useKalvioStore } from '@/store/useKalvioStore';
import { loggedDate, loggedTime, recentHistory } from './intakeFacts';
import { MemberLabel } from './MemberLabel';

const UNTIMED = 'PRN';

/** What became of the course's latest intakes. */
export function RecentHistory({ slot, member }: { slot: IntakeSlot; member: FamilyMember | undefined }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const slots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const history = recentHistory(slot, slots);
  return (
    <Card style={{ gap: spacing.md }}>
      <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
        {t('intakeDetail.recentHistoryTitle')}
      </Text>
      {history.length === 0 && (
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {t('intakeDetail.recentHistoryEmpty')}
        </Text>
      )}
      {history.map((logged) => (
        <View key={logged.id} style={[styles.row, { gap: spacing.md }]}>
          <View style={styles.texts}>
            <Text style={[typography.titleSm, typography.tabular, { color: colors.onSurface }]}>
              {`${formatShortDateLocalized(loggedDate(logged), locale)} · ${loggedTime(logged) ?? UNTIMED}`}
            </Text>
            <MemberLabel
              member={member}
              avatarSize={22}
              style={{ ...typography.bodySm, color: colors.onSurfaceVariant }}
            />
          </View>
          {logged.status === 'TAKEN' ? (
            <Badge tone="success" icon="status-taken" label={t('actions.taken')} />
          ) : (
            <Badge tone="error" icon="status-missed" label={t('intakeDetail.statusMissed')} />
          )}
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  texts: { ...restOfRow(100), gap: 2 },
});
