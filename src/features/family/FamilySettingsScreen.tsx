import { router } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { TwoColumns } from '@/components/layout/TwoColumns';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner, ConfirmDialog, resolveFamilyGroupIcon, ScreenHeader, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { inBackground, settled } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { TransferSheet } from './group/TransferSheet';
import { RefreshScroll } from './RefreshScroll';
import { CabinetRulesGroup } from './settings/CabinetRulesGroup';
import { CareGroup } from './settings/CareGroup';
import { GroupActionsGroup } from './settings/GroupActionsGroup';
import type { Removal } from './settings/groupActions';
import { HeroCard } from './settings/HeroCard';
import { LeaveDialog } from './settings/LeaveDialog';
import { MembersGroup } from './settings/MembersGroup';
import { SpaceGroup } from './settings/SpaceGroup';
import { useFamilySettings } from './settings/useFamilySettings';
import { useGroupActions } from './settings/useGroupActions';

/** Keeps the last row clear of the feedback button. */
const SPACE_BELOW = 144;

/** The family's name, members and rules. Everyone may read them; the organizer changes them. */
export function FamilySettingsScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const accessToken = useKalvioStore(accessTokenOf);
  const syncScopeId = useKalvioStore((state) => state.syncScopeId);
  const view = useFamilySettings();
  const group = useGroupActions(view);
  const [isRefreshing, setIsRefreshing] = useState(false);
  const [isTransferSheetOpen, setIsTransferSheetOpen] = useState(false);
  const [asksToLeave, setAsksToLeave] = useState(false);
  const [pendingRemoval, setPendingRemoval] = useState<Removal | null>(null);
  const [pendingRevokeToken, setPendingRevokeToken] = useState<string | null>(null);

  const { cloudOverview, spaceName, isViewerOrganizer, loadCloudOverview } = view;
  const familyName = cloudOverview?.group.name || spaceName;
  const icon = view.settings.spaceIconKey || resolveFamilyGroupIcon(view.activeMembers);

  const load = useEffectEvent(() => inBackground(loadCloudOverview));
  // A new scope means that the group has changed.
  useEffect(() => load(), [accessToken, syncScopeId]);
  const handleRefresh = async () => {
    setIsRefreshing(true);
    await Promise.all([settled(loadCloudOverview), settled(() => useKalvioStore.getState().syncNow())]);
    setIsRefreshing(false);
  };

  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader
        title={t('settings.title')}
        subtitle={familyName}
        onBack={() => safeGoBack(router, '/(tabs)/family')}
      />
      {group.error && (
        // Above what scrolls: the button that failed may be far down.
        <View style={{ paddingHorizontal: spacing.lg, paddingVertical: spacing.sm }}>
          <Banner tone="error" title={t('settings.errors.actionFailedTitle')} message={group.error} />
        </View>
      )}
      <RefreshScroll
        refreshing={isRefreshing}
        onRefresh={() => void handleRefresh()}
        isConnected={accessToken !== null}
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={{ gap: spacing.lg, padding: spacing.lg }}
      >
        <TwoColumns
          left={
            <>
              <HeroCard view={view} familyName={familyName} icon={icon} />
              {!isViewerOrganizer && (
                <Banner
                  title={t('settings.viewOnlyBanner.title')}
                  message={t('settings.viewOnlyBanner.message')}
                />
              )}
              <SpaceGroup
                view={view}
                icon={icon}
                isRenaming={group.isRenaming}
                onRename={group.handleSaveSpaceName}
              />
              <MembersGroup
                view={view}
                isInviting={group.isInviting}
                onInvite={group.handleCreateInvite}
                onRevoke={setPendingRevokeToken}
                onRemove={setPendingRemoval}
              />
            </>
          }
          right={
            <>
              <CareGroup view={view} />
              <CabinetRulesGroup view={view} />
              <GroupActionsGroup
                isViewerOrganizer={isViewerOrganizer}
                isLeaving={group.isLeaving}
                onTransfer={() => setIsTransferSheetOpen(true)}
                onLeave={() => setAsksToLeave(true)}
              />
            </>
          }
        />
      </RefreshScroll>

      <TransferSheet
        visible={isTransferSheetOpen}
        onClose={() => setIsTransferSheetOpen(false)}
        description={t('transfer.detailedDescription')}
        connectedMembers={view.connectedMembers}
        emailLabel={t('transfer.orEnterEmailLabel')}
        submitLabel={t('transfer.submitFull')}
        onTransfer={group.handleTransferOrganizer}
      />
      <ConfirmDialog
        danger
        visible={pendingRevokeToken !== null}
        title={t('settings.dialogs.revokeTitle')}
        message={t('settings.dialogs.revokeMessage', { token: pendingRevokeToken })}
        confirmLabel={t('invites.revokeBtn')}
        onConfirm={() => {
          setPendingRevokeToken(null);
          if (pendingRevokeToken) group.handleConfirmRevokeInvite(pendingRevokeToken);
        }}
        onCancel={() => setPendingRevokeToken(null)}
      />
      <RemovalDialog
        removal={pendingRemoval}
        onConfirm={(confirmed) => {
          setPendingRemoval(null);
          group.handleConfirmRemoveMember(confirmed);
        }}
        onCancel={() => setPendingRemoval(null)}
      />
      <LeaveDialog
        view={view}
        visible={asksToLeave}
        onConfirm={() => {
          setAsksToLeave(false);
          group.handleConfirmLeaveFamily();
        }}
        onCancel={() => setAsksToLeave(false)}
      />
    </SafeAreaView>
  );
}

interface RemovalDialogProps {
  removal: Removal | null;
  onConfirm: (removal: Removal) => void;
  onCancel: () => void;
}

function RemovalDialog({ removal, onConfirm, onCancel }: RemovalDialogProps) {
  const { t } = useAppTranslation('family');
  const name = removal?.member.name;
  const isInGroup = Boolean(removal?.cloudUserId);
  return (
    <ConfirmDialog
      danger
      visible={removal !== null}
      title={t(isInGroup ? 'settings.dialogs.removeCloudTitle' : 'settings.dialogs.archiveTitle', { name })}
      message={t(isInGroup ? 'settings.dialogs.removeCloudMessage' : 'settings.dialogs.archiveMessage')}
      confirmLabel={t(isInGroup ? 'settings.members.removeBtn' : 'settings.members.archiveBtn')}
      onConfirm={() => removal && onConfirm(removal)}
      onCancel={onCancel}
    />
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
