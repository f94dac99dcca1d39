import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Button, Card, IconButton, useTheme } from '@/design';
import { LookupField } from './LookupField';
import { MedicineTexts } from './MedicineTexts';

const ICON_SIZE = 36;

interface CatalogManualSearchPanelProps {
  searchQuery: string;
  loading: boolean;
  hasSearchedCatalog: boolean;
  resultsCount: number;
  isOfflineMode: boolean;
  offlineCatalogCount: number;
  usedOfflineFallback: boolean;
  resultsSlot?: ReactNode;
  onChangeQuery: (text: string) => void;
  onClearQuery: () => void;
  onSearch: () => void;
  onOpenManualEditor: (name: string) => void;
  onOpenSignIn: () => void;
}

/** The search by name, and the way out when nothing is found. */
export function CatalogManualSearchPanel({
  resultsSlot,
  onOpenManualEditor,
  onOpenSignIn,
  ...search
}: CatalogManualSearchPanelProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('report');
  const name = search.searchQuery.trim();
  return (
    <>
      <SearchCard {...search} />
      {resultsSlot}
      {search.isOfflineMode && (
        <Card tone="low" style={{ gap: spacing.md }}>
          <View style={[styles.line, { gap: spacing.md }]}>
            <DecorativeIcon name="auto_awesome" size={ICON_SIZE} appearance="3d" />
            <MedicineTexts
              title={t('scanner.catalog.cloudUnlockTitle')}
              details={t('scanner.catalog.cloudUnlockBody')}
            />
          </View>
          <Button
            variant="tonal"
            size="sm"
            fullWidth
            label={t('scanner.catalog.cloudUnlockBtn')}
            onPress={onOpenSignIn}
          />
        </Card>
      )}
      <Card tone="low" style={{ gap: spacing.md }}>
        <View style={[styles.line, { gap: spacing.md }]}>
          <DecorativeIcon name="sys-edit" size={ICON_SIZE} appearance="3d" />
          <MedicineTexts
            title={t('scanner.catalog.manualTitle')}
            details={t('scanner.catalog.manualSubtitle')}
          />
        </View>
        <Button
          variant="outline"
          fullWidth
          icon="sys-add"
          label={
            name
              ? t('scanner.catalog.createManualNamed', { query: name })
              : t('scanner.catalog.openManualForm')
          }
          onPress={() => onOpenManualEditor(name)}
          testID="scanner-manual-entry"
        />
      </Card>
    </>
  );
}

type SearchCardProps = Omit<
  CatalogManualSearchPanelProps,
  'resultsSlot' | 'onOpenManualEditor' | 'onOpenSignIn'
>;

function SearchCard({
  searchQuery,
  loading,
  hasSearchedCatalog,
  resultsCount,
  isOfflineMode,
  offlineCatalogCount,
  usedOfflineFallback,
  onChangeQuery,
  onClearQuery,
  onSearch,
}: SearchCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  return (
    <Card tone="hero3d" style={{ gap: spacing.md }}>
      <View style={[styles.line, { gap: spacing.md }]}>
        <DecorativeIcon name="sys-search" size={ICON_SIZE} appearance="3d" />
        <View style={styles.texts}>
          <View style={[styles.heading, { columnGap: spacing.sm }]}>
            <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
              {t('scanner.catalog.title')}
            </Text>
            {isOfflineMode && <Badge tone="info" label={t('scanner.catalog.offlineBadge')} />}
          </View>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {isOfflineMode
              ? t('scanner.catalog.offlineSubtitle', { count: offlineCatalogCount })
              : t('scanner.catalog.subtitle')}
          </Text>
        </View>
      </View>
      <View style={[styles.line, { gap: spacing.sm }]}>
        <LookupField
          label={t('scanner.catalog.placeholder')}
          value={searchQuery}
          onChangeText={onChangeQuery}
          onSubmit={onSearch}
          inputMode="search"
          testID="scanner-query"
        >
          {searchQuery !== '' && (
            <IconButton
              icon="sys-close"
              accessibilityLabel={t('scanner.catalog.clearSearch')}
              onPress={onClearQuery}
            />
          )}
        </LookupField>
        <Button label={loading ? '…' : t('scanner.catalog.findBtn')} loading={loading} onPress={onSearch} />
      </View>
      {usedOfflineFallback && (
        <Text role="status" style={[typography.bodySm, { color: colors.primary }]}>
          {t('scanner.catalog.offlineFallbackHint', { count: offlineCatalogCount })}
        </Text>
      )}
      {hasSearchedCatalog && !loading && resultsCount === 0 && (
        <Text role="status" style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {t('scanner.catalog.notFound', { query: searchQuery.trim() })}
        </Text>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', rowGap: 2 },
});
