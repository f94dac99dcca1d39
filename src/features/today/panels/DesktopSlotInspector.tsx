/*
 * Shows one intake in a card: its state and time, the medicine, for whom and how much, the
 * course's end, the stock and the buttons. The outer component finds course and member by the ids
 * in the slot and draws nothing without a course, so the inner parts can rely on slot and course.
 * Inspector lays out the facts, and Actions chooses the buttons by the slot's status and the
 * viewer's rights. Nothing is changed here: each press hands the slot to a handler from the props.
 */
import { StyleSheet, Text, View } from 'react-native';
import { restOfRow } from '@/components/layout/restOfRow';
import { formatShortDateLocalized } from '@/core/dates';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, IntakeActionButton, MedicationFormTile, useTheme } from '@/design';
import { courseStock } from '@/domain/cabinet/courseStock';
import type { CoursesById } from '@/domain/intakes/dayProgress';
import { slotTime } from '@/domain/intakes/slotMoment';
import { canViewerMarkSlot, canViewerRemindTarget } from '@/domain/members/access';
import { firstWord } from '@/domain/members/firstWord';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { Course, IntakeSlot } from '@/domain/records/course';
import { formatDoseLabel, getMealLabel, getUnitLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { resolveSlotDoseAmount } from '@/domain/schedule/doses';
import type { IntakeHandlers, MembersById } from '../todayTypes';

export interface DesktopSlotInspectorProps extends IntakeHandlers {
  /**
   * Null while no intake is chosen; the card is then left out.
   */
  inspectedSlot: IntakeSlot | null;
  medsById: CoursesById;
  membersById: MembersById;
  /**
   * Serves the check whether the viewer may remind the member. The course shown comes from
   * medsById.
   */
  medications: readonly Course[];
  cabinetMedicines: readonly CabinetMedicine[];
  currentUser: FamilyMember | undefined;
}

/** Shows the chosen intake beside the day, where a window has the room. */
export function DesktopSlotInspector(props: DesktopSlotInspectorProps) {
  const { inspectedSlot: slot, medsById, membersById } = props;
  // A slot whose course isn't in the map is treated like no slot at all. A missing member doesn't
  // stop the card and is passed on as undefined.
  const course = slot && medsById.get(slot.medicationId);
  if (!course) return null;
  return <Inspector {...props} slot={slot} course={course} member={membersById.get(slot.memberId)} />;
}

interface InspectorProps extends DesktopSlotInspectorProps {
  slot: IntakeSlot;
  course: Course;
  /**
   * Undefined if the slot's memberId isn't in the map. The name is then replaced by a general
   * text, and no reminder is offered.
   */
  member: FamilyMember | undefined;
}

function Inspector(props: InspectorProps) {
  const { slot, course, member, cabinetMedicines } = props;
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  const isTaken = slot.status === 'TAKEN';
  // Only a missing stock is drawn as a dash. A stock of 0 units is still an object, so it shows
  // the number with its unit.
  const stock = courseStock(course, cabinetMedicines);
  // Joined into one line below the name. The dose is resolved from course and slot together, not
  // read from the course alone.
  const circumstances = [
    member?.name ?? t('common.profileFallback'),
    formatDoseLabel(resolveSlotDoseAmount(course, slot), course.doseUnit, locale),
    getMealLabel(course.mealRelation, locale),
  ];
  // A slot without a time shows 'PRN' in place of it. An end date gives an "until" text, and a
  // course without one is called ongoing.
  return (
    <Card tone="glass" testID="slot-inspector" style={{ gap: spacing.md }}>
      <View style={[styles.wrapping, styles.apart, { gap: spacing.sm }]}>
        <Badge
          tone={isTaken ? 'success' : 'primary'}
          label={t(isTaken ? 'sidePanels.inspector.badgeTaken' : 'sidePanels.inspector.badgeScheduled')}
        />
        <Text style={[typography.titleLg, typography.tabular, { color: colors.onSurface }]}>
          {slotTime(slot) ?? 'PRN'}
        </Text>
      </View>
      <View style={{ gap: spacing.sm }}>
        <View style={[styles.wrapping, { gap: spacing.md }]}>
          <MedicationFormTile form={course.form} />
          <Text
            role="heading"
            aria-level={2}
            style={[typography.titleMd, styles.name, { color: colors.onSurface }]}
          >
            {course.name}
          </Text>
        </View>
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {circumstances.join(' · ')}
        </Text>
      </View>
      <View style={[styles.wrapping, { gap: spacing.sm }]}>
        <Figure
          label={t('sidePanels.inspector.courseLabel')}
          value={
            course.endDateIso
              ? t('intakeDetail.duration.until', {
                  date: formatShortDateLocalized(course.endDateIso, locale),
                })
              : t('sidePanels.inspector.ongoing')
          }
        />
        <Figure
          label={t('sidePanels.inspector.stockLabel')}
          value={
            stock
              ? `${formatNumberLocalized(stock.units, 2, locale)} ${getUnitLabel(stock.unit, locale)}`
              : '—'
          }
        />
      </View>
      <Actions {...props} />
    </Card>
  );
}

/**
 * Figures grow to share a row. One that finds no room wraps below, and its maxWidth keeps a long
 * value within the card.
 */
function Figure({ label, value }: { label: string; value: string }) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  return (
    <View
      style={[
        styles.figure,
        { padding: spacing.md, borderRadius: radius.sm, backgroundColor: colors.glass.cardSubtleFill },
      ]}
    >
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{label}</Text>
      <Text style={[typography.titleSm, { color: colors.onSurface }]}>{value}</Text>
    </View>
  );
}

/**
 * What the viewer may do with the intake.
 *
 * 1. Who may mark it takes, puts off or skips it, or undoes what was done. A missed one can't be put off.
 * 2. Who may not can remind its member while it is open.
 */
function Actions({
  slot,
  course,
  member,
  medications,
  currentUser,
  onMarkTaken,
  onSnooze,
  onUndo,
  onSkip,
  onOpenDetails,
  onRemind,
}: InspectorProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const isTaken = slot.status === 'TAKEN';
  const canMark = canViewerMarkSlot(currentUser, member);
  // True only if both people are known and differ, so an unknown member gets the plain "taken"
  // label. The check also tells TypeScript that `member` is there when its name is read for the
  // other label.
  const isForOther = member && currentUser && member.id !== currentUser.id;
  const row = [styles.wrapping, { gap: spacing.sm }];

  // Ends in one of four ways: undo, take with or without snooze, remind, or nothing. The order
  // matters, as each later branch relies on the earlier ones having returned.
  const mainActions = () => {
    if (canMark && isTaken) {
      return (
        <IntakeActionButton
          kind="undo"
          about={course.name}
          fullWidth
          testID="inspector-undo-btn"
          label={t('actions.undoIntake')}
          onPress={() => onUndo(slot.id)}
        />
      );
    }
    // The slot isn't taken here, since that case has returned above. For a MISSED one the take
    // button is alone in its row and grows to fill it.
    if (canMark) {
      return (
        <View style={row}>
          <IntakeActionButton
            kind="take"
            about={course.name}
            style={styles.stretching}
            testID="inspector-take-btn"
            label={isForOther ? t('actions.forMember', { name: firstWord(member.name) }) : t('actions.taken')}
            onPress={() => onMarkTaken(slot.id)}
          />
          {slot.status !== 'MISSED' && (
            <IntakeActionButton
              kind="snooze"
              about={course.name}
              style={styles.stretching}
              testID="inspector-snooze-btn"
              accessibilityLabel={t('actions.snoozeIntakeA11y')}
              onPress={() => onSnooze(slot.id)}
            />
          )}
        </View>
      );
    }
    // Reached only when the viewer may not mark the slot. An unknown member ends it too, because
    // the reminder needs the member's name.
    if (!member || isTaken || !canViewerRemindTarget(currentUser, member, medications)) return null;
    return (
      <IntakeActionButton
        kind="remind"
        about={course.name}
        fullWidth
        testID="inspector-remind-btn"
        onPress={() =>
          onRemind({ targetMemberName: member.name, medicationName: course.name, slotId: slot.id })
        }
      />
    );
  };

  // Details are offered to every viewer. For example, one who may mark a MISSED slot sees take
  // above, then details and skip; once it is taken, undo above and details alone.
  return (
    <View style={{ gap: spacing.sm }}>
      {mainActions()}
      <View style={row}>
        <IntakeActionButton
          kind="details"
          about={course.name}
          style={styles.stretching}
          testID="inspector-details-btn"
          label={t('actions.details')}
          onPress={() => onOpenDetails(slot.id)}
        />
        {canMark && !isTaken && (
          <IntakeActionButton
            kind="skip"
            about={course.name}
            style={styles.stretching}
            testID="inspector-skip-btn"
            onPress={() => onSkip(slot.id)}
          />
        )}
      </View>
    </View>
  );
}

/**
 * `stretching` shares the free width among the buttons of a row, so a single one fills it.
 */
const styles = StyleSheet.create({
  name: restOfRow(150),
  // The column is narrow in the smallest of the wide windows: what finds no room goes below.
  wrapping: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  apart: { justifyContent: 'space-between' },
  stretching: { flexGrow: 1 },
  figure: { flexGrow: 1, maxWidth: '100%', gap: 2 },
});
