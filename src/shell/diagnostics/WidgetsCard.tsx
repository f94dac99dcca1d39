/*
 * Draws two pictures of a home-screen widget from the numbers in data. They are ordinary views
 * inside a card, not widgets of the system, and only the small one has a button, which leads to
 * Today. With isWide they stand side by side, otherwise one below the other.
 */
import { router } from 'expo-router';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Button } from '@/components/controls/Button';
import { Card } from '@/components/layout/Card';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import type { DeviceData } from './useDeviceData';

interface WidgetsCardProps {
  data: DeviceData;
  isWide: boolean;
}

/** Today as it would look on the home screen, in two sizes. */
export function WidgetsCard({ data, isWide }: WidgetsCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { taken, total } = data;
  // One box for both sizes, so they differ only in width and content.
  const widget: ViewStyle = {
    gap: spacing.sm,
    padding: spacing.lg,
    borderRadius: radius.lg,
    backgroundColor: colors.surfaceContainer,
  };
  const title = [typography.titleSm, { color: colors.onSurface }];
  const line = [typography.bodySm, { color: colors.onSurfaceVariant }];
  // A false entry in a style array is ignored, so without isWide neither flex applies and each
  // widget is as high as its content. The word for on or off is translated first and then set into
  // the sentence on privacy.
  return (
    <Card style={{ gap: spacing.md }}>
      <Text style={[typography.titleMd, { color: colors.onSurface }]}>{t('systemStates.widgetsTitle')}</Text>
      <Text style={line}>{t('systemStates.widgetsNote')}</Text>
      <View style={[isWide && styles.beside, { gap: spacing.lg }]}>
        <View style={[widget, isWide && styles.small]}>
          <Text style={title}>{t('systemStates.widgetSmallTitle')}</Text>
          <Text style={line}>{t('systemStates.widgetTakenProgress', { taken, total })}</Text>
          <Button
            size="sm"
            label={t('systemStates.openDay')}
            onPress={() => router.replace('/(tabs)/today')}
          />
        </View>
        <View style={[widget, isWide && styles.medium]}>
          <View style={[styles.head, { gap: spacing.sm }]}>
            <Text style={title}>Medium 4×2</Text>
            <Text style={[typography.titleSm, typography.tabular, { color: colors.primary }]}>
              {`${taken} / ${total}`}
            </Text>
          </View>
          <Text style={line}>
            {t('systemStates.lockscreenPrivacy', {
              state: t(data.isMasked ? 'systemStates.stateOn' : 'systemStates.stateOff'),
            })}
          </Text>
          <Text style={line}>{t('systemStates.activeCourses', { count: data.activeCourses })}</Text>
        </View>
      </View>
    </Card>
  );
}

/**
 * Small and medium share the row as 1 to 2 after the gap is taken off: 900 left over gives 300 and
 * 600.
 */
const styles = StyleSheet.create({
  beside: { flexDirection: 'row' },
  small: { flex: 1 },
  medium: { flex: 2 },
  head: { flexDirection: 'row', justifyContent: 'space-between' },
});
