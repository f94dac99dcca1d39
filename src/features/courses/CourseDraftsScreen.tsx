import { router } from 'expo-router';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, Card, EmptyState, ScreenHeader, SettingsGroup, SettingsIconTile, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { inBackground } from '@/store/inBackground';
import type { SyncStatus } from '@/store/storeState';
import { useKalvioStore } from '@/store/useKalvioStore';
import { DraftRow } from './wizard/DraftRow';

/** The courses that were begun and put off, and whether the finished ones reach the family. */
export function CourseDraftsScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const insets = useSafeAreaInsets();
  const drafts = useKalvioStore((state) => state.drafts);
  const syncStatus = useKalvioStore((state) => state.syncStatus);
  const deleteCourseDraft = useKalvioStore((state) => state.deleteCourseDraft);
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <ScreenHeader title={t('drafts.title')} onBack={() => safeGoBack(router)} />
      <ScrollView contentContainerStyle={[styles.page, { gap: spacing.lg, padding: spacing.lg }]}>
        <SyncCard syncStatus={syncStatus} />
        {drafts.length === 0 ? (
          <EmptyState
            icon="sched-regular"
            title={t('drafts.empty.title')}
            description={t('drafts.empty.description')}
            actionLabel={t('drafts.empty.createAction')}
            onAction={() => router.navigate('/course/new')}
          />
        ) : (
          <SettingsGroup title={t('drafts.groupTitle', { count: drafts.length })}>
            {drafts.map((draft, index) => (
              <DraftRow
                key={draft.draftId}
                draft={draft}
                isFirst={index === 0}
                onContinue={() =>
                  // Unlike `push`, a double press opens it once.
                  router.navigate({ pathname: '/course/new', params: { draftId: draft.draftId } })
                }
                onDelete={() => inBackground(() => deleteCourseDraft(draft.draftId))}
              />
            ))}
          </SettingsGroup>
        )}
      </ScrollView>
    </View>
  );
}

function lookOf(syncStatus: SyncStatus) {
  switch (syncStatus) {
    case 'error':
      return { name: 'error', icon: 'status-missed', tone: 'error' } as const;
    case 'offline':
      return { name: 'offline', icon: 'sys-offline', tone: 'warning' } as const;
    default:
      return { name: 'active', icon: 'status-taken', tone: 'success' } as const;
  }
}

function SyncCard({ syncStatus }: { syncStatus: SyncStatus }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const { name, icon, tone } = lookOf(syncStatus);
  // Without an account nothing is synchronised.
  const isLocal = useKalvioStore((state) => state.authMode === 'local-only');
  return (
    <Card style={{ gap: spacing.md }}>
      <View style={[styles.status, { gap: spacing.md }]}>
        <SettingsIconTile icon={icon} tone={tone} />
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color: colors.onSurface }]}>
            {t(`drafts.status.${isLocal ? 'offline' : name}Title`)}
          </Text>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {t(`drafts.status.${name}Subtitle`)}
          </Text>
        </View>
      </View>
      {syncStatus === 'error' && (
        <Button
          variant="danger"
          size="sm"
          fullWidth
          label={t('drafts.retrySync')}
          onPress={() => inBackground(() => useKalvioStore.getState().syncNow())}
        />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { width: '100%', maxWidth: 680, alignSelf: 'center', paddingBottom: 112 },
  status: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
});
