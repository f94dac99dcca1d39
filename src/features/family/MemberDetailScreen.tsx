import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { TwoColumns } from '@/components/layout/TwoColumns';
import { AvatarSheet } from '@/components/photos/AvatarSheet';
import { chooseAvatarPhoto } from '@/components/photos/chooseAvatarPhoto';
import { type PersonPortrait, PersonPortraits } from '@/components/photos/PersonPortraits';
import type { PhotoSource } from '@/components/photos/pickPhoto';
import { useAppTranslation } from '@/core/useAppTranslation';
import { ConfirmDialog, ScreenHeader, SettingsGroup, SettingsRow, useTheme } from '@/design';
import { isUnbound } from '@/domain/members/accountBinding';
import type { FamilyMember } from '@/domain/records/member';
import { safeGoBack } from '@/platform/navigation';
import { NotFound } from '@/shell/navigation/NotFound';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { startSaving } from '@/shell/saving/startSaving';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { groupServices } from './group/groupServices';
import { AccessGroup } from './member/AccessGroup';
import { CoursesGroup } from './member/CoursesGroup';
import { memberAccess } from './member/memberAccess';
import { clearPhoto, setPhoto, setPortrait } from './member/memberPicture';
import { NameSheet } from './member/NameSheet';
import { ProfileCard } from './member/ProfileCard';
import { QuickTiles } from './member/QuickTiles';
import { RoleSheet } from './member/RoleSheet';

const NARROWEST_CONTENT = 700;
const WIDEST_CONTENT = 1100;
/** Keeps the last row clear of the feedback button. */
const SPACE_BELOW = 144;

const ARCHIVE_TEXTS = {
  title: 'memberDetail.archive.dialogTitle',
  message: 'memberDetail.archive.dialogMessage',
  confirm: 'memberDetail.archive.confirmBtn',
} as const;
/** Who has an account leaves the group with it. */
const REMOVAL_TEXTS = {
  title: 'settings.dialogs.removeCloudTitle',
  message: 'settings.dialogs.removeCloudMessage',
  confirm: 'settings.members.removeBtn',
} as const;

const goBack = () => safeGoBack(router, '/(tabs)/family');

/** The page of one person of the family. */
export function MemberDetailScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const { id = '' } = useRouteParams<'id'>();
  const member = useKalvioStore(({ snapshot }) => snapshot.members.find((other) => other.id === id));
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader title={t('memberDetail.title')} onBack={goBack} />
      <ScrollView contentContainerStyle={{ padding: spacing.lg, paddingBottom: SPACE_BELOW }}>
        {member ? (
          <MemberPage key={member.id} member={member} />
        ) : (
          <NotFound
            icon="fam-member"
            title={t('memberDetail.notFoundTitle')}
            description={t('memberDetail.notFoundDesc')}
            onBack={goBack}
          />
        )}
      </ScrollView>
    </SafeAreaView>
  );
}

function MemberPage({ member }: { member: FamilyMember }) {
  const { t } = useAppTranslation('family');
  const navigation = useNavigation();
  const members = useKalvioStore((state) => state.snapshot.members);
  const courses = useKalvioStore((state) => state.snapshot.medications);
  const { viewer } = useViewer();
  const access = memberAccess(viewer, member, courses);
  const isSignedIn = useKalvioStore(accessTokenOf) !== null;
  const archiveTexts = isSignedIn && !isUnbound(member) ? REMOVAL_TEXTS : ARCHIVE_TEXTS;
  const [open, setOpen] = useState<'role' | 'photo' | 'name' | 'archive' | null>(null);
  const close = () => setOpen(null);

  const handlePickCustomPhoto = async (from: PhotoSource) => {
    close();
    const { showToast } = useKalvioStore.getState();
    const photo = await chooseAvatarPhoto(from, { showToast });
    if (photo) await setPhoto(member.id, photo, groupServices);
  };
  const archive = async () => {
    close();
    const isArchived = await useKalvioStore.getState().archiveMember(member.id);
    if (isArchived && navigation.isFocused()) goBack();
  };
  /** The sheet would hide the word of what was done. */
  const closeAndSave = (task: () => Promise<void>) => {
    close();
    startSaving(task);
  };
  const handleSelectPresetAvatar = (portrait: PersonPortrait) =>
    closeAndSave(() => setPortrait(member.id, portrait, groupServices));
  const handleClearPhoto = () => closeAndSave(() => clearPhoto(member.id, groupServices));

  return (
    <>
      <TwoColumns
        narrowest={NARROWEST_CONTENT}
        widest={WIDEST_CONTENT}
        left={
          <>
            <ProfileCard
              member={member}
              canEdit={access.canEditProfile}
              onChangePhoto={() => setOpen('photo')}
              onChangeName={() => setOpen('name')}
            />
            {access.canSeeSchedule && <QuickTiles memberId={member.id} />}
            <AccessGroup
              member={member}
              access={access}
              organizer={members.find(({ role }) => role === 'ORGANIZER')}
              onChangeRole={() => setOpen('role')}
            />
          </>
        }
        right={
          <>
            <CoursesGroup member={member} access={access} />
            {access.canArchive && (
              <SettingsGroup title={t('memberDetail.groups.profileManagement')}>
                <SettingsRow
                  isLast
                  icon="sys-delete"
                  iconTone="error"
                  title={t('memberDetail.archive.rowTitle')}
                  subtitle={t('memberDetail.archive.rowSubtitle')}
                  onPress={() => setOpen('archive')}
                  testID="member-archive"
                />
              </SettingsGroup>
            )}
          </>
        }
      />
      <RoleSheet member={member} isYetToJoin={access.isYetToJoin} visible={open === 'role'} onClose={close} />
      <NameSheet member={member} visible={open === 'name'} onClose={close} />
      <AvatarSheet
        visible={open === 'photo'}
        title={t('memberDetail.photoSheet.title')}
        onClose={close}
        onPhoto={(from) => startSaving(() => handlePickCustomPhoto(from))}
        hint={t('avatar.orChoosePresetPortrait')}
        withoutLabel={t('avatar.useInitialsBtn')}
        onWithout={handleClearPhoto}
      >
        <PersonPortraits elena="avatar.presets.elenaMama" onChoose={handleSelectPresetAvatar} />
      </AvatarSheet>
      <ConfirmDialog
        danger
        visible={open === 'archive'}
        title={t(archiveTexts.title, { name: member.name })}
        message={t(archiveTexts.message, { name: member.name })}
        confirmLabel={t(archiveTexts.confirm)}
        onConfirm={() => startSaving(archive)}
        onCancel={close}
      />
    </>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
