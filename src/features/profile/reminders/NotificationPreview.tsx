import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTodayIso } from '@/core/useClock';
import { MedicationFormTile, SettingsCollapsibleRow, useTheme } from '@/design';
import { reminderReach } from '@/notifications/reminderReach';
import { useKalvioStore } from '@/store/useKalvioStore';
import { findPreviewIntake, previewDoseLabel } from './previewAlarm';

const SAMPLE_TIME = '09:00';

interface NotificationPreviewProps {
  expanded: boolean;
  onToggle: () => void;
}

/** How a reminder looks on the lock screen. */
export function NotificationPreview(row: NotificationPreviewProps) {
  const { t } = useAppTranslation('profile');
  const isMasked = useKalvioStore(({ snapshot }) => snapshot.reminderSettings.privacyLockscreenMasked);
  return (
    <SettingsCollapsibleRow
      {...row}
      isLast
      icon="sys-eye"
      title={t('reminders.previewRowTitle')}
      valueLabel={t(isMasked ? 'reminders.previewValueHidden' : 'reminders.previewValueFull')}
      testID="notification-preview"
    >
      <SampleNotification isMasked={isMasked} />
    </SettingsCollapsibleRow>
  );
}

function SampleNotification({ isMasked }: { isMasked: boolean }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('profile');
  const intakeSlots = useKalvioStore((state) => state.snapshot.intakeSlots);
  const medications = useKalvioStore((state) => state.snapshot.medications);
  const members = useKalvioStore((state) => state.snapshot.members);
  const intake = findPreviewIntake({ intakeSlots, medications, members }, useTodayIso());
  const { slot, course, member } = intake;

  const title = () => {
    if (isMasked) return t('reminders.previewMaskedCardTitle');
    if (!course) return t('reminders.previewSampleCardTitle');
    const name = member?.name ?? t('reminders.previewFamilyFallback');
    return `${name} · ${course.name} (${previewDoseLabel(intake, locale)})`;
  };
  const fullBody =
    reminderReach() === 'alarms' ? 'reminders.previewSampleCardBody' : 'reminders.previewPlainCardBody';
  const dimmed = { color: colors.onSurfaceVariant };
  return (
    <View style={[styles.line, { gap: spacing.md }]}>
      <MedicationFormTile form={course?.form ?? 'DROPS'} />
      <View style={styles.texts}>
        <View style={[styles.line, styles.apart, { gap: spacing.sm }]}>
          <Text style={[typography.labelMd, dimmed]}>{t('reminders.previewNowBadge')}</Text>
          <Text style={[typography.labelMd, typography.tabular, dimmed]}>
            {slot?.scheduledTimeIso ?? SAMPLE_TIME}
          </Text>
        </View>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>{title()}</Text>
        <Text style={[typography.bodySm, dimmed]}>
          {t(isMasked ? 'reminders.previewMaskedCardBody' : fullBody)}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  apart: { justifyContent: 'space-between' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
