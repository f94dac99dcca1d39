import { StyleSheet, Text, View } from 'react-native';
import { restOfRow } from '@/components/layout/restOfRow';
import { formatShortDateLocalized } from '@/core/dates';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, IntakeStatusBadge, MedicationFormTile, useTheme } from '@/design';
import { slotDate, slotTime } from '@/domain/intakes/slotMoment';
import { takenAtOf } from '@/domain/intakes/takenTime';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { formatDoseLabel, getFormLabel, getMealLabel, getUnitLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { useKalvioStore } from '@/store/useKalvioStore';
import { FactRow } from './FactRow';
import { type IntakeStock, stockOf } from './intakeFacts';
import { MemberLabel } from './MemberLabel';

const UNTIMED = 'PRN';

interface IntakeSummaryProps {
  slot: IntakeSlot;
  course: Course;
  member: FamilyMember | undefined;
  /** As it would be marked now; null while what is typed is no possible dose. */
  dose: number | null;
}

export function IntakeSummary({ slot, course, member, dose }: IntakeSummaryProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const medicines = useKalvioStore((state) => state.snapshot.cabinetMedicines);
  const animation = useKalvioStore((state) => state.lastTakenAnimation);
  const time = slotTime(slot) ?? UNTIMED;
  const stock = stockOf(course, medicines);
  return (
    <Card style={{ gap: spacing.md }}>
      <View style={[styles.line, { gap: spacing.sm }]}>
        <IntakeStatusBadge
          status={slot.status}
          takenAtTime={takenAtOf(slot) ?? undefined}
          scheduledTime={t('intakeDetail.scheduledFor', { time })}
          isPet={member?.role === 'PET_NO_DEVICE'}
          slotId={slot.id}
          takenAnimationNonce={animation?.slotId === slot.id ? animation.nonce : undefined}
        />
        <View style={styles.member}>
          <MemberLabel
            member={member}
            avatarSize={28}
            style={{ ...typography.labelLg, color: colors.onSurfaceVariant }}
          />
        </View>
      </View>
      <View style={[styles.line, { gap: spacing.md }]}>
        <MedicationFormTile form={course.form} size={52} />
        <View style={styles.texts}>
          <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
            {course.name}
          </Text>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {`${formatDoseLabel(dose ?? Number.NaN, course.doseUnit, locale)} · ${getFormLabel(course.form, locale) || course.form}`}
          </Text>
          <Text style={[typography.bodyMd, typography.tabular, { color: colors.onSurfaceVariant }]}>
            {`${formatShortDateLocalized(slotDate(slot), locale)} · ${time}`}
          </Text>
        </View>
      </View>
      <FactRow label={t('intakeDetail.mealRelation')} value={getMealLabel(course.mealRelation, locale)} />
      <StockRow stock={stock} />
    </Card>
  );
}

function StockRow({ stock }: { stock: IntakeStock | null }) {
  const { t, locale } = useAppTranslation('today');
  const text = () => {
    if (!stock) return t('intakeDetail.notLinked');
    const { days } = stock;
    const amount = formatNumberLocalized(stock.amount, 2, locale);
    const unit = getUnitLabel(stock.unit, locale);
    return days === null
      ? t('intakeDetail.remainingOnly', { amount, unit })
      : t('intakeDetail.remainingWithDays', { amount, unit, days });
  };
  return <FactRow label={t('intakeDetail.cabinetRemaining')} value={text()} />;
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  // A long name goes to the next line.
  member: { flexGrow: 1, flexShrink: 1, minWidth: 0, alignItems: 'flex-end' },
  texts: { ...restOfRow(100), gap: 2 },
});
