import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { ClinicalSafetyCard } from '@/components/safety/ClinicalSafetyCard';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, useTheme } from '@/design';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import type { ClinicalAlert } from '@/domain/safety/alerts';
import { QuietHoursSwitch } from './QuietHoursSwitch';

interface ReviewStepProps {
  summaryElement: ReactNode;
  safetyAlerts: ClinicalAlert[];
  isStreamlinedFromCabinet: boolean;
  linkedCabinet: CabinetMedicine | undefined;
  autoAddToCabinet: boolean;
  overrideQuietHours: boolean;
  onToggleQuietHours: (on: boolean) => void;
}

/** The course as it will be, before it is created. */
export function ReviewStep({
  summaryElement,
  safetyAlerts,
  isStreamlinedFromCabinet,
  linkedCabinet,
  autoAddToCabinet,
  overrideQuietHours,
  onToggleQuietHours,
}: ReviewStepProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const addsMedicine = !linkedCabinet && autoAddToCabinet;
  return (
    <View style={{ gap: spacing.lg }}>
      <ClinicalSafetyCard
        compact
        alerts={safetyAlerts}
        title={t('wizard.review.safetyTitle', { count: safetyAlerts.length })}
      />
      {summaryElement}
      {isStreamlinedFromCabinet && (
        <QuietHoursSwitch value={overrideQuietHours} onValueChange={onToggleQuietHours} />
      )}
      <View
        style={[
          styles.ready,
          {
            gap: spacing.sm,
            padding: spacing.md,
            borderRadius: radius.md,
            backgroundColor: colors.successContainer,
          },
        ]}
      >
        <Badge tone="success" icon="status-taken" label={t('wizard.review.readyBadge')} />
        <Text style={[typography.bodyMd, styles.readyText, { color: colors.onSuccessContainer }]}>
          {t(addsMedicine ? 'wizard.review.readyWithCabinet' : 'wizard.review.readyNormal')}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  ready: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  readyText: { flexGrow: 1, flexShrink: 1, flexBasis: 180 },
});
