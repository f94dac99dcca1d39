import { useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useNowTimeHHmm, useTodayIso } from '@/core/useClock';
import { Banner, resolveFamilyGroupIcon, useTheme } from '@/design';
import { computeFamilyOrvane } from '@/domain/members/familyCare';
import { resolveCurrentUserMember } from '@/domain/members/memberIdentity';
import type { FamilyMember } from '@/domain/records/member';
import { openScreen } from '@/shell/navigation/openScreen';
import { accessTokenOf, identityOf, isFamilyToCome } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { TransferSheet } from './group/TransferSheet';
import { RefreshScroll } from './RefreshScroll';
import { AddMemberButton } from './tab/AddMemberButton';
import { CareSummaryCard } from './tab/CareSummaryCard';
import { FamilyHeader } from './tab/FamilyHeader';
import { viewFamily } from './tab/familyView';
import { GroupBanners } from './tab/GroupBanners';
import { MemberDetailCard } from './tab/MemberDetailCard';
import { MembersColumn } from './tab/MembersColumn';
import { memberHref } from './tab/memberHref';
import { SharedAccessCard } from './tab/SharedAccessCard';
import { useFamilyGroup } from './tab/useFamilyGroup';

/** Below it a member's page opens on its own; from here on he is shown beside the list. */
const WIDE = 900;
const WIDEST_CONTENT = 1200;
/** Keeps the last card clear of the floating buttons. */
const SPACE_BELOW = 144;

/** The family at a glance: how its day stands, who belongs to it, and how others join. */
export function FamilyScreen() {
  const { componentSizes, spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const insets = useSafeAreaInsets();
  const isWide = useWindowDimensions().width >= WIDE;
  const { family, summary, spaceName, spaceIcon } = useFamily();
  const group = useFamilyGroup();
  const isSyncing = useKalvioStore((state) => state.syncStatus === 'syncing');
  const isToCome = useKalvioStore(isFamilyToCome);
  const isSignedIn = useKalvioStore((state) => accessTokenOf(state) !== null);
  const [selection, setSelection] = useState<{ memberId: string; scrolledBy: number } | null>(null);
  const columnsTop = useRef(0);
  const scrolledTo = useRef(0);
  const [isTransferSheetOpen, setIsTransferSheetOpen] = useState(false);

  const { members } = family;
  const chosen = members.find(({ id }) => id === selection?.memberId);
  const selected = chosen ?? members[0];
  // Somebody far down the list is shown beside his row, not above the window.
  const detailTop = chosen && selection?.scrolledBy ? selection.scrolledBy + spacing.md : 0;
  const select = ({ id }: FamilyMember) =>
    setSelection({ memberId: id, scrolledBy: Math.max(0, scrolledTo.current - columnsTop.current) });
  const column = (
    <MembersColumn
      family={family}
      selectedId={isWide ? selected?.id : undefined}
      onPressMember={isWide ? select : (member) => openScreen(memberHref(member))}
      sharedAccess={<SharedAccessCard group={group} onTransfer={() => setIsTransferSheetOpen(true)} />}
    />
  );
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <FamilyHeader
        icon={spaceIcon}
        familyName={group.cloudOverview?.group.name || spaceName}
        memberCount={members.length}
        petCount={members.filter(({ role }) => role === 'PET_NO_DEVICE').length}
        isWide={isWide}
      />
      {group.familyError && (
        // Above what scrolls: the button that failed lies at the end of the list.
        <View style={{ paddingHorizontal: spacing.lg, paddingVertical: spacing.sm }}>
          <Banner tone="error" title={t('tab.familyErrorTitle')} message={group.familyError} />
        </View>
      )}
      <RefreshScroll
        testID="family-scroll"
        refreshing={group.isPullRefreshing || isSyncing}
        onRefresh={() => void group.refresh()}
        isConnected={isSignedIn}
        extraBottomPadding={SPACE_BELOW}
        onScroll={({ nativeEvent }) => {
          scrolledTo.current = nativeEvent.contentOffset.y;
        }}
        contentContainerStyle={[
          styles.content,
          {
            maxWidth: isWide ? WIDEST_CONTENT : componentSizes.maxContentWidth,
            gap: spacing.lg,
            paddingHorizontal: isWide ? spacing.xl : spacing.lg,
            paddingTop: spacing.md,
          },
        ]}
      >
        <GroupBanners group={group} />
        {/* Of a family that is still on its way it would say that nothing is planned. */}
        {!isToCome && <CareSummaryCard summary={summary} />}
        {isWide ? (
          <View
            style={[styles.columns, { gap: spacing.lg }]}
            onLayout={({ nativeEvent }) => {
              columnsTop.current = nativeEvent.layout.y;
            }}
          >
            <View style={styles.list}>{column}</View>
            <View style={[styles.detail, { paddingTop: detailTop }]}>
              {selected && <MemberDetailCard key={selected.id} member={selected} family={family} />}
            </View>
          </View>
        ) : (
          column
        )}
      </RefreshScroll>
      {!isWide && <AddMemberButton />}
      <TransferSheet
        visible={isTransferSheetOpen}
        onClose={() => setIsTransferSheetOpen(false)}
        description={t('transfer.simpleDescription')}
        emailLabel={t('transfer.newOrganizerEmailLabel')}
        submitLabel={t('transfer.submitShort')}
        onTransfer={group.handleTransferOrganizer}
      />
    </View>
  );
}

/** What the device itself knows of the family. A hook of its own: nothing else that happens here works it out anew. */
function useFamily() {
  const snapshot = useKalvioStore((state) => state.snapshot);
  const me = useKalvioStore((state) => state.me);
  const session = useKalvioStore((state) => state.session);
  const today = useTodayIso();
  const now = useNowTimeHHmm();
  const viewer = resolveCurrentUserMember(snapshot.members, identityOf({ me, session }));
  const family = viewFamily(snapshot, viewer, today, now);
  return {
    family,
    summary: computeFamilyOrvane(snapshot, viewer, today, now),
    spaceName: snapshot.spaceName,
    spaceIcon: snapshot.familySettings?.spaceIconKey || resolveFamilyGroupIcon(family.members),
  };
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { width: '100%', alignSelf: 'center' },
  columns: { flexDirection: 'row', alignItems: 'flex-start' },
  list: { flex: 5, minWidth: 0 },
  detail: { flex: 7, minWidth: 0 },
});
