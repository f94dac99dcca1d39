import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { codeWord } from '@/domain/records/storedTexts';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { restOfRow } from '../layout/restOfRow';
import { useLargeText } from '../layout/useLargeText';
import { IntakeActionButton, type IntakeActionButtonProps } from './IntakeActionButton';
import { MedicationFormTile } from './MedicationFormTile';
import { ScheduleCardHeader, type ScheduleCardHeaderProps } from './ScheduleCardHeader';
import { type ScheduleCardAction, scheduleCardActions } from './scheduleCardActions';

const TILE_AND_NAME_WIDTH = 220;

export interface ScheduleItemCardProps extends ScheduleCardHeaderProps {
  medicationName: string;
  doseLabel?: string;
  mealLabel?: string;
  courseMeta?: string;
  form: string;
  markActionLabel?: string;
  highlighted?: boolean;
  warningText?: string;
  onPress?: () => void;
  // A button exists only when it has something to call.
  onMarkTaken?: () => void;
  onReschedule?: () => void;
  onSkip?: () => void;
  onRemind?: () => void;
  onUndo?: () => void;
  testID?: string;
}

/** One intake of the day. */
export function ScheduleItemCard(props: ScheduleItemCardProps) {
  const { status, highlighted = false, testID } = props;
  const { colors, elevation, radius } = useTheme().theme;
  const { glass } = colors;
  const name = codeWord(status);
  const taken = name === 'TAKEN';
  const litEdge = taken ? glass.rimBorder : glass.rimLight;
  const edge = name === 'MISSED' ? colors.error : glass.rimBorder;
  return (
    <View
      testID={testID}
      style={[
        styles.card,
        {
          borderRadius: radius.lg,
          backgroundColor: taken || name === 'PRN' ? glass.cardSubtleFill : glass.cardFill,
          borderColor: highlighted ? colors.primary : edge,
          borderTopColor: highlighted ? colors.primary : litEdge,
          borderLeftColor: highlighted ? colors.primary : litEdge,
        },
        taken ? styles.done : elevation.sm,
      ]}
    >
      <Body {...props} />
      <Actions {...props} />
    </View>
  );
}

function Body({ form, warningText, onPress, onUndo, ...props }: ScheduleItemCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const largeText = useLargeText();

  const details = [props.doseLabel, props.mealLabel, props.courseMeta].filter(Boolean).join(' · ');
  const header = <ScheduleCardHeader {...props} />;
  const medicine = (
    <View style={[styles.medicine, { gap: spacing.md }]}>
      <MedicationFormTile form={form} size={44} iconSize={31} />
      <View style={styles.texts}>
        <Text style={[typography.titleMd, { color: colors.onSurface }]}>{props.medicationName}</Text>
        {details ? (
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{details}</Text>
        ) : null}
      </View>
    </View>
  );
  const warning = warningText ? (
    <View style={[styles.warning, { borderRadius: radius.xs, backgroundColor: colors.warningContainer }]}>
      <DecorativeIcon name="status-overdue" size={16} color={colors.onWarningContainer} />
      <Text style={[typography.labelMd, styles.warningText, { color: colors.onWarningContainer }]}>
        {warningText}
      </Text>
    </View>
  ) : null;

  if (codeWord(props.status) !== 'TAKEN' || !onUndo) {
    return (
      <CardButton onPress={onPress} style={styles.body}>
        {header}
        {medicine}
        {warning}
      </CardButton>
    );
  }
  // A button must not stand within another: here the medicine is the button, and the rest only reacts like it.
  return (
    <View style={styles.body}>
      <TouchOnly onPress={onPress}>{header}</TouchOnly>
      <View style={styles.medicineAndUndo}>
        <CardButton onPress={onPress} style={largeText ? styles.wholeLine : styles.besideUndo}>
          {medicine}
        </CardButton>
        <View style={styles.atEnd}>
          <IntakeActionButton
            kind="undo"
            about={props.medicationName}
            accessibilityLabel={t('scheduleCard.undoIntake')}
            onPress={onUndo}
          />
        </View>
      </View>
      {warning && <TouchOnly onPress={onPress}>{warning}</TouchOnly>}
    </View>
  );
}

interface CardButtonProps {
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

function CardButton({ onPress, style, children }: CardButtonProps) {
  const { colors, radius } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  if (!onPress) return <View style={style}>{children}</View>;
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      onPress={() => onPress()}
      style={[style, { borderRadius: radius.xs }, focused ? ringOutline(colors) : noBrowserRing]}
    >
      {children}
    </Pressable>
  );
}

function TouchOnly({ onPress, children }: CardButtonProps) {
  return (
    <Pressable tabIndex={-1} disabled={!onPress} onPress={() => onPress?.()} style={styles.touchOnly}>
      {children}
    </Pressable>
  );
}

function Actions({
  status,
  medicationName,
  markActionLabel,
  onMarkTaken,
  onReschedule,
  onSkip,
  onRemind,
  testID,
}: ScheduleItemCardProps) {
  const { colors } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const testIdOf = (action: ScheduleCardAction) => testID && `${testID}-${action}-btn`;
  const buttons: Record<ScheduleCardAction, Omit<IntakeActionButtonProps, 'kind' | 'about'>> = {
    take: { label: markActionLabel || undefined, onPress: onMarkTaken, testID: testIdOf('take') },
    remind: { onPress: onRemind },
    snooze: {
      accessibilityLabel: t('scheduleCard.snoozeIntake'),
      onPress: onReschedule,
      testID: testIdOf('snooze'),
    },
    skip: { onPress: onSkip, testID: testIdOf('skip'), style: styles.atEnd },
  };
  const actions = scheduleCardActions(status, {
    take: Boolean(onMarkTaken),
    remind: Boolean(onRemind),
    snooze: Boolean(onReschedule),
    skip: Boolean(onSkip),
  });
  if (actions.length === 0) return null;
  return (
    <View style={[styles.actions, { borderTopColor: colors.glass.rimBorder }]}>
      {actions.map((action) => (
        <IntakeActionButton key={action} kind={action} about={medicationName} {...buttons[action]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { paddingHorizontal: 14, paddingVertical: 12, gap: 10, borderWidth: 1 },
  done: { opacity: 0.9 },
  body: { gap: 8 },
  // Selected letters would take the press away.
  touchOnly: { ...noBrowserRing, userSelect: 'none' },
  medicine: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  medicineAndUndo: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  besideUndo: restOfRow(TILE_AND_NAME_WIDTH),
  wholeLine: { flexBasis: '100%' },
  warning: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 6,
  },
  warningText: { flex: 1 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, paddingTop: 8, borderTopWidth: 1 },
  atEnd: { marginLeft: 'auto' },
});
