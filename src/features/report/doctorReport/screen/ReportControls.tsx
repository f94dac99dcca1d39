import { StyleSheet, View } from 'react-native';
import { FieldCaption } from '@/components/forms/FieldCaption';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { MemberChips } from '@/components/members/MemberChips';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, Chip, useTheme } from '@/design';
import { type DoctorReport, PERIODS } from './useDoctorReport';

/** On whom the report is, and how far it goes back. */
export function ReportControls({ view }: { view: DoctorReport }) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  return (
    <Card style={{ gap: spacing.lg }}>
      <MemberChips
        caption={t('doctor.screen.patientLabel')}
        members={view.patients}
        chosenId={view.chosenId}
        onChoose={({ id }) => view.choosePatient(id)}
        pictureOf={(member) => <MemberAvatar member={member} size={26} bordered={false} />}
        testID="report-patient"
      />
      <View role="group" aria-label={t('doctor.screen.periodLabel')} style={{ gap: spacing.sm }}>
        <FieldCaption>{t('doctor.screen.periodLabel')}</FieldCaption>
        <View style={[styles.chips, { gap: spacing.sm }]}>
          {PERIODS.map((days) => (
            <Chip
              key={days}
              label={t('doctor.screen.daysChip', { count: days })}
              selected={days === view.days}
              onPress={() => view.chooseDays(days)}
            />
          ))}
        </View>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
});
