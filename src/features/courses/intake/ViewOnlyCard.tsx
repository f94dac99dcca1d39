import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import type { FamilyMember } from '@/domain/records/member';

export function ViewOnlyCard({ member }: { member: FamilyMember | undefined }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <Card tone="low" style={[styles.card, { gap: spacing.md }]}>
      <DecorativeIcon name="sys-eye" size={24} color={colors.primary} />
      <View style={styles.texts}>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>
          {t('intakeDetail.viewOnlyTitle')}
        </Text>
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {t('intakeDetail.viewOnlyDescription', { name: member?.name || t('common.memberFallback') })}
        </Text>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'flex-start' },
  texts: { flex: 1, gap: 2 },
});
