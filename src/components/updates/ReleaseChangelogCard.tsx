import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { normalizeChangelogItems } from '@/updates/releaseNotes';
import { DecorativeIcon } from '../controls/DecorativeIcon';

const COMPACT_LIMIT = 3;

interface ReleaseChangelogCardProps {
  title?: string;
  items?: readonly string[];
  /** Stands in for the items, each line or sentence of it as one. */
  fallbackNotes?: string;
  badgeLabel?: string;
  headerLabel?: string;
  /** Smaller, and with three items unless told otherwise. */
  compact?: boolean;
  maxVisibleItems?: number;
  /** Makes the items scroll within this height. */
  maxHeight?: number;
}

/** What a release brings. Draws nothing when nothing is known of it. */
export function ReleaseChangelogCard({
  title,
  items,
  fallbackNotes,
  badgeLabel,
  headerLabel,
  compact = false,
  maxVisibleItems,
  maxHeight,
}: ReleaseChangelogCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const heading = title?.trim();
  const entries = normalizeChangelogItems(items, fallbackNotes);
  if (!heading && entries.length === 0) return null;

  const visible = entries.slice(0, maxVisibleItems ?? (compact ? COMPACT_LIMIT : entries.length));
  const hiddenCount = entries.length - visible.length;
  const space = compact ? spacing.sm : spacing.md;
  const body = compact ? typography.bodySm : typography.bodyMd;
  return (
    <View
      style={[
        styles.card,
        {
          gap: space,
          padding: space,
          borderRadius: radius.md,
          backgroundColor: colors.surface,
          borderColor: colors.outlineVariant,
        },
      ]}
    >
      <View style={[styles.header, { gap: spacing.sm }]}>
        <DecorativeIcon name="auto_awesome" size={compact ? 14 : 16} />
        <Text style={[typography.labelMd, styles.label, { color: colors.primary }]}>
          {headerLabel ?? t('changelog.whatsNew')}
        </Text>
        {badgeLabel ? (
          <View style={[styles.badge, { borderRadius: radius.full, backgroundColor: colors.primarySoft }]}>
            <Text style={[typography.labelSm, typography.tabular, { color: colors.primary }]}>
              {badgeLabel}
            </Text>
          </View>
        ) : null}
      </View>
      {heading ? (
        <Text style={[compact ? typography.titleSm : typography.titleMd, { color: colors.onSurface }]}>
          {heading}
        </Text>
      ) : null}
      {entries.length > 0 && (
        <WithinHeight maxHeight={maxHeight}>
          <View role="list" style={{ gap: compact ? spacing.xs : spacing.sm }}>
            {visible.map((entry) => (
              <View key={entry} role="listitem" style={[styles.entry, { gap: spacing.sm }]}>
                <Bullet size={compact ? 16 : 20} />
                <Text style={[body, styles.text, { color: colors.onSurface }]}>{entry}</Text>
              </View>
            ))}
          </View>
          {hiddenCount > 0 && (
            <Text
              style={[
                typography.labelMd,
                {
                  // Below the texts of the entries, past their bullets.
                  marginLeft: (compact ? 16 : 20) + spacing.sm,
                  marginTop: spacing.xs,
                  color: colors.onSurfaceVariant,
                },
              ]}
            >
              {t('changelog.moreItems', { count: hiddenCount })}
            </Text>
          )}
        </WithinHeight>
      )}
    </View>
  );
}

function WithinHeight({ maxHeight, children }: { maxHeight?: number; children: ReactNode }) {
  if (maxHeight === undefined) return <View>{children}</View>;
  return (
    <ScrollView
      nestedScrollEnabled
      showsVerticalScrollIndicator={false}
      style={[styles.scroll, { maxHeight }]}
    >
      {children}
    </ScrollView>
  );
}

function Bullet({ size }: { size: number }) {
  const { colors } = useTheme().theme;
  return (
    <View
      aria-hidden
      style={[
        styles.bullet,
        { width: size, height: size, borderRadius: size / 2, backgroundColor: colors.successContainer },
      ]}
    >
      <Text
        // It fills its circle, which does not grow with the letters.
        allowFontScaling={false}
        style={[styles.tick, { fontSize: size * 0.6, lineHeight: size, color: colors.onSuccessContainer }]}
      >
        ✓
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { alignSelf: 'stretch', borderWidth: 1 },
  header: { flexDirection: 'row', alignItems: 'center' },
  label: { flex: 1, minWidth: 0, fontWeight: '700', letterSpacing: 0.6, textTransform: 'uppercase' },
  badge: { flexShrink: 0, maxWidth: '60%', paddingHorizontal: 8, paddingVertical: 3 },
  scroll: { flexGrow: 0 },
  entry: { flexDirection: 'row', alignItems: 'flex-start' },
  text: { flex: 1, minWidth: 0 },
  bullet: { flexShrink: 0, marginTop: 1, alignItems: 'center', justifyContent: 'center' },
  tick: { fontWeight: '700', textAlign: 'center' },
});
