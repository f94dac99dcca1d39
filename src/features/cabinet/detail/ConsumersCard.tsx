import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, useTheme } from '@/design';
import { getCourseStatusLabel } from '@/domain/records/labels';
import { openScreen } from '@/shell/navigation/openScreen';
import { formatAmount, stockUnitLabel } from '../cabinetText';
import { QuietAvatar } from '../QuietAvatar';
import type { MedicineView } from '../useMedicine';
import { type ConsumerRow, consumerRow } from './consumerRow';

/** Who takes the medicine now, and how much of it goes in a day. */
export function ConsumersCard({ view }: { view: MedicineView }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { medicine, consumers, stock } = view;
  return (
    <Card style={{ gap: spacing.md }} testID="medicine-consumers">
      <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
        <Text
          role="heading"
          aria-level={2}
          style={[typography.titleMd, styles.rest, { color: colors.onSurface }]}
        >
          {t('detail.consumers.title')}
        </Text>
        {stock.totalDaily > 0 ? (
          <Badge
            tone="primary"
            label={t('forecast.ratePerDay', {
              rate: formatAmount(stock.totalDaily, locale),
              unit: stockUnitLabel(medicine, locale),
            })}
          />
        ) : (
          consumers.length > 0 && (
            <Badge label={t('detail.consumers.activeCountBadge', { count: consumers.length })} />
          )
        )}
      </View>
      {consumers.length === 0 && (
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {t('detail.consumers.empty')}
        </Text>
      )}
      {consumers.map((consumer) => (
        <Consumer key={consumer.courseId} {...consumerRow(consumer, view, locale)} />
      ))}
    </Card>
  );
}

function Consumer({ member, title, subtitle, courseId }: ConsumerRow) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { locale } = useAppTranslation();
  const row = [styles.line, styles.wrapping, { gap: spacing.md, borderRadius: radius.xs }];
  const content = (
    <>
      {member && <QuietAvatar member={member} size={36} />}
      <View style={styles.texts}>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>{title}</Text>
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{subtitle}</Text>
      </View>
      <View>
        <Badge tone="success" label={getCourseStatusLabel('ACTIVE', locale)} />
      </View>
    </>
  );
  if (!courseId) return <View style={row}>{content}</View>;
  return (
    <PressArea onPress={() => openScreen({ pathname: '/course/[id]', params: { id: courseId } })} style={row}>
      {content}
    </PressArea>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  rest: { flexGrow: 1, flexShrink: 1 },
  texts: { ...restOfRow(90), gap: 2 },
});
