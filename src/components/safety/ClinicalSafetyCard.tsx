import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { Palette } from '@/design/palettes';
import { useTheme } from '@/design/theme';
import type { ClinicalAlert } from '@/domain/safety/alerts';
import { type ClinicalAlertSeverity, SEVERITY_RANK } from '@/domain/safety/rules';
import { Badge, type BadgeTone } from '../controls/Badge';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { PressArea } from '../controls/PressArea';
import { useLargeText } from '../layout/useLargeText';

interface ClinicalSafetyCardProps {
  /** In the order in which they are shown. */
  alerts: readonly ClinicalAlert[];
  /** Stands for the text that follows the worst severity. */
  title?: string;
  showMemberName?: boolean;
  /** The header shows and hides the alerts. */
  collapsible?: boolean;
  /** Counts only when the card first shows. */
  defaultExpanded?: boolean;
  compact?: boolean;
  testID?: string;
}

interface SeverityLook {
  badge: BadgeTone;
  icon: string;
  header: TextKey<'safety'>;
}

const severityLooks: Record<ClinicalAlertSeverity, SeverityLook> = {
  high: { badge: 'error', icon: 'status-overdue', header: 'clinical.card.headerHigh' },
  moderate: { badge: 'warning', icon: 'sys-security', header: 'clinical.card.headerModerate' },
  info: { badge: 'primary', icon: 'sys-security', header: 'clinical.card.headerInfo' },
};

function cardColors(severity: ClinicalAlertSeverity, colors: Palette) {
  switch (severity) {
    case 'high':
      return { fill: colors.errorContainer, accent: colors.error, header: colors.onErrorContainer };
    case 'moderate':
      return { fill: colors.warningContainer, accent: colors.warning, header: colors.onWarningContainer };
    case 'info':
      return { fill: colors.primarySoft, accent: colors.primary, header: colors.onSurface };
  }
}

function worstSeverity(alerts: readonly ClinicalAlert[]): ClinicalAlertSeverity {
  return alerts.reduce<ClinicalAlertSeverity>(
    (worst, { severity }) => (SEVERITY_RANK[severity] < SEVERITY_RANK[worst] ? severity : worst),
    'info',
  );
}

/** What the check of a family's medicines against each other has found. */
export function ClinicalSafetyCard({
  alerts,
  title,
  showMemberName = false,
  collapsible = false,
  defaultExpanded = true,
  compact = false,
  testID = 'clinical-safety-card',
}: ClinicalSafetyCardProps) {
  const { radius, spacing, typography, colors } = useTheme().theme;
  const { t, locale } = useAppTranslation('safety');
  const largeText = useLargeText();
  const [expanded, setExpanded] = useState(defaultExpanded);
  if (alerts.length === 0) return null;

  const worst = worstSeverity(alerts);
  const look = cardColors(worst, colors);
  const space = compact ? spacing.md : spacing.lg;
  const header = (
    <>
      <DecorativeIcon name={severityLooks[worst].icon} size={18} color={look.accent} />
      <Text style={[typography.titleSm, styles.title, largeText && styles.wholeLine, { color: look.header }]}>
        {title ?? t(severityLooks[worst].header, { count: alerts.length })}
      </Text>
    </>
  );

  return (
    <View
      testID={testID}
      style={[
        styles.card,
        {
          borderRadius: radius.lg,
          borderColor: look.accent,
          backgroundColor: look.fill,
          padding: space,
          gap: compact ? spacing.sm : spacing.md,
        },
      ]}
    >
      {collapsible ? (
        <HeaderButton expanded={expanded} onPress={() => setExpanded(!expanded)}>
          {header}
          <Text style={[typography.labelLg, styles.toggle, { color: look.accent }]}>
            {t(expanded ? 'clinical.card.collapse' : 'clinical.card.expand')}
          </Text>
        </HeaderButton>
      ) : (
        <View style={styles.header}>{header}</View>
      )}
      {expanded && (
        <>
          {alerts.map((alert) => (
            // An alert gives its texts anew at each read. With the language in the key, no text of the former stays.
            <AlertBox
              key={`${locale} ${alert.id}`}
              alert={alert}
              showMemberName={showMemberName}
              space={space}
            />
          ))}
          <Text style={[typography.labelMd, styles.disclaimer, { color: look.header }]}>
            {t('clinical.disclaimer')}
          </Text>
        </>
      )}
    </View>
  );
}

interface HeaderButtonProps {
  expanded: boolean;
  onPress: () => void;
  children: ReactNode;
}

function HeaderButton({ expanded, onPress, children }: HeaderButtonProps) {
  const { radius } = useTheme().theme;
  const largeText = useLargeText();
  return (
    <PressArea
      aria-expanded={expanded}
      onPress={onPress}
      style={[styles.header, largeText ? styles.wrapping : styles.headerButton, { borderRadius: radius.xs }]}
    >
      {children}
    </PressArea>
  );
}

interface AlertBoxProps {
  alert: ClinicalAlert;
  showMemberName: boolean;
  space: number;
}

function AlertBox({ alert, showMemberName, space }: AlertBoxProps) {
  const { colors, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('safety');
  const { badge } = severityLooks[alert.severity];
  return (
    <View
      testID={`clinical-alert-${alert.kind.toLowerCase()}`}
      style={[
        styles.alert,
        {
          padding: space,
          borderRadius: radius.md,
          backgroundColor: colors.surfaceLowest,
          borderColor: colors.glass.rimBorder,
        },
      ]}
    >
      <View style={styles.badges}>
        <Badge label={t(`clinical.kinds.${alert.kind}`)} tone={badge} />
        <Badge label={t(`clinical.severity.${alert.severity}`)} tone={badge} />
        {showMemberName && <Badge label={alert.memberName} tone="neutral" />}
      </View>
      <Text style={[typography.titleSm, { color: colors.onSurface }]}>{alert.titleRu}</Text>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{alert.messageRu}</Text>
      <Text style={[typography.bodyMd, styles.advice, { color: colors.onSurface }]}>
        {t('clinical.card.advicePrefix', { advice: alert.adviceRu })}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderWidth: 1 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  wrapping: { flexWrap: 'wrap', columnGap: 8, rowGap: 0 },
  headerButton: { minHeight: 44, marginVertical: -8 },
  title: { flex: 1, minWidth: 0 },
  // What follows goes below.
  wholeLine: { flexBasis: '80%' },
  toggle: { marginLeft: 'auto' },
  alert: { gap: 6, borderWidth: 1 },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  advice: { fontWeight: '500' },
  disclaimer: { opacity: 0.85 },
});
