/*
 * Shows one pet, found in the store's snapshot by the route's id, and offers editing, a new
 * picture, a new care event and archiving. PetDetailScreen chooses between the pet's page and a
 * not-found notice, and both are drawn inside Page, which brings the header and the refreshable
 * scroll. PetPage narrows the snapshot's lists to this pet, hands them down as props and holds the
 * one state that says which dialog is open. The picture sheet and the archive dialog close
 * themselves first and then do their work through startSaving.
 */
import { router, useNavigation } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { AvatarSheet } from '@/components/photos/AvatarSheet';
import { chooseAvatarPhoto } from '@/components/photos/chooseAvatarPhoto';
import { PetAvatars } from '@/components/photos/PetAvatars';
import type { PhotoSource } from '@/components/photos/pickPhoto';
import { useAppTranslation } from '@/core/useAppTranslation';
import { ConfirmDialog, IconButton, resolvePetSpeciesIcon, ScreenHeader, useTheme } from '@/design';
import { weightsOf } from '@/domain/members/weights';
import type { FamilyMember } from '@/domain/records/member';
import { safeGoBack } from '@/platform/navigation';
import { openScreen } from '@/shell/navigation/openScreen';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { ChosenPicture } from './newMember/newMemberForm';
import { CareTimeline, UpcomingCare } from './pet/PetCare';
import { PetCourses } from './pet/PetCourses';
import { PetEditSheet } from './pet/PetEditSheet';
import { PetHero } from './pet/PetHero';
import { PetNotFound } from './pet/PetNotFound';
import { PetWeights } from './pet/PetWeights';
import { changePetPicture, chosenPetPicture } from './pet/petPicture';
import { petCare } from './pet/petRecords';
import { usePetSync } from './pet/usePetSync';
import { RefreshScroll } from './RefreshScroll';

/** Keeps the last card clear of the feedback button. */
const SPACE_BELOW = 144;

/**
 * Needs nothing from a component, so one function serves the header, the not-found notice and the
 * end of archiving.
 */
const goBack = () => safeGoBack(router, '/(tabs)/family');

/** The page of one pet of the family. */
export function PetDetailScreen() {
  const { id = '' } = useRouteParams<'id'>();
  // Subscribes to the found record itself, so a pet that arrives with a later snapshot replaces
  // the notice, and one that leaves the list brings the notice back.
  const pet = useKalvioStore(({ snapshot }) => snapshot.members.find((member) => member.id === id));
  // The key gives another pet a fresh page: a dialog left open for the first one does not stay
  // open for the second.
  if (pet) return <PetPage key={pet.id} pet={pet} />;
  return (
    <Page>
      <PetNotFound onBack={goBack} />
    </Page>
  );
}

function PetPage({ pet }: { pet: FamilyMember }) {
  const { t } = useAppTranslation('family');
  // The lists are taken whole and narrowed during render. A selector that built a new array at
  // each call would look like a changed state to the store.
  const members = useKalvioStore((state) => state.snapshot.members);
  const courses = useKalvioStore((state) => state.snapshot.medications);
  const weightRecords = useKalvioStore((state) => state.snapshot.weightRecords);
  const careEvents = useKalvioStore((state) => state.snapshot.careEvents);
  const weights = weightsOf(weightRecords, pet.id);
  const care = petCare(careEvents, pet.id);
  // Gives undefined for an id that is no longer among the members, so whoever prints the name must
  // cope without one.
  const nameOf = (memberId: string) => members.find(({ id }) => id === memberId)?.name;
  // One value instead of three flags keeps two dialogs from being open together. Choosing to
  // archive in the edit sheet turns 'edit' into 'archive', which hides the sheet and shows the
  // dialog in the same render.
  const [open, setOpen] = useState<'edit' | 'picture' | 'archive' | null>(null);
  const close = () => setOpen(null);
  const openEditPetSheet = () => setOpen('edit');
  const addEvent = () => openScreen({ pathname: '/care-event/new', params: { memberId: pet.id } });
  return (
    <Page
      actions={
        <View style={styles.actions}>
          <IconButton
            icon="sys-edit"
            accessibilityLabel={t('pet.editA11y')}
            onPress={openEditPetSheet}
            testID="pet-edit"
          />
          <IconButton icon="sys-add" accessibilityLabel={t('pet.addCareEventA11y')} onPress={addEvent} />
        </View>
      }
    >
      <PetHero
        pet={pet}
        organizerName={members.find(({ role }) => role === 'ORGANIZER')?.name}
        weights={weights}
        onEdit={openEditPetSheet}
        onChangePicture={() => setOpen('picture')}
      />
      <PetWeights petId={pet.id} weights={weights} />
      <PetCourses
        petId={pet.id}
        courses={courses.filter(({ memberId, status }) => memberId === pet.id && status !== 'ARCHIVED')}
      />
      <UpcomingCare events={care.upcoming} nameOf={nameOf} onAdd={addEvent} />
      {care.done.length > 0 && <CareTimeline events={care.done} nameOf={nameOf} />}
      <PetEditSheet
        pet={pet}
        visible={open === 'edit'}
        onClose={close}
        onArchive={() => setOpen('archive')}
      />
      <PictureSheet pet={pet} visible={open === 'picture'} onClose={close} />
      <ArchiveDialog pet={pet} visible={open === 'archive'} onClose={close} />
    </Page>
  );
}

/**
 * Whether a dialog is visible is decided by PetPage alone; the dialog can merely ask to be closed.
 */
interface DialogProps {
  pet: FamilyMember;
  visible: boolean;
  onClose: () => void;
}

/**
 * An icon, the cat portrait and the automatic picture go through choose, which calls startSaving
 * itself. A photo goes through choosePhoto, which is already run inside startSaving and therefore
 * awaits the change directly.
 */
function PictureSheet({ pet, visible, onClose }: DialogProps) {
  const { t } = useAppTranslation('family');
  /** The sheet would hide the word of what was done. */
  const choose = (picture: ChosenPicture, word: string) => {
    onClose();
    startSaving(() => changePetPicture(pet.id, picture, word));
  };
  const choosePhoto = async (from: PhotoSource) => {
    onClose();
    const { showToast } = useKalvioStore.getState();
    // Without a photo nothing is changed and no word of success is given; the sheet stays closed.
    const photo = await chooseAvatarPhoto(from, { showToast });
    if (photo) await changePetPicture(pet.id, { avatarBase64: photo }, t('pet.toasts.photoUpdated'));
  };
  return (
    <AvatarSheet
      visible={visible}
      title={t('pet.photoSheetTitle')}
      onClose={onClose}
      onPhoto={(from) => startSaving(() => choosePhoto(from))}
      hint={t('avatar.choosePet3dHint')}
      withoutLabel={t('avatar.autoBySpeciesFull')}
      onWithout={() => choose({}, t('pet.toasts.autoAvatarSet'))}
    >
      <PetAvatars
        selected={chosenPetPicture(pet, resolvePetSpeciesIcon(pet))}
        onSpecies={({ icon, shortLabel }) =>
          choose({ avatarIconKey: icon }, t('pet.toasts.avatarUpdated', { species: shortLabel }))
        }
        onCatPortrait={() => choose({ avatarLocalKey: 'barsik' }, t('pet.toasts.barsikPortraitSet'))}
      />
    </AvatarSheet>
  );
}

function ArchiveDialog({ pet, visible, onClose }: DialogProps) {
  const { t } = useAppTranslation('family');
  const navigation = useNavigation();
  const archive = async () => {
    onClose();
    // Read at the moment of the press, since the actions are needed here and not for drawing.
    const { archiveMember, showToast } = useKalvioStore.getState();
    // The name comes from the props this call started with, so the toast can still name the pet
    // after its record has changed.
    if (await archiveMember(pet.id)) showToast(t('pet.toasts.archived', { name: pet.name }));
    // Archiving is awaited, and the user may have moved on by then. Going back without this check
    // would close whatever screen they had reached.
    if (navigation.isFocused()) goBack();
  };
  return (
    <ConfirmDialog
      danger
      visible={visible}
      title={t('pet.archiveDialog.title')}
      message={t('pet.archiveDialog.message', { name: pet.name })}
      confirmLabel={t('memberDetail.archive.confirmBtn')}
      onConfirm={() => startSaving(archive)}
      onCancel={onClose}
    />
  );
}

function Page({ actions, children }: { actions?: ReactNode; children: ReactNode }) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  // The spread hands over the sync state, and onRefresh is set after it on purpose: placed before,
  // it would be overwritten by the spread. The wrapper also drops the returned result, as the
  // scroll has no use for it.
  const sync = usePetSync();
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader title={t('pet.title')} onBack={goBack} rightAction={actions} />
      <RefreshScroll
        {...sync}
        onRefresh={() => void sync.onRefresh()}
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={[styles.column, { gap: spacing.lg, padding: spacing.lg }]}
      >
        {children}
      </RefreshScroll>
    </SafeAreaView>
  );
}

/**
 * The column fills a phone and stops growing at 700: in a window 1000 wide it stands in the middle
 * with 150 free on either side.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', maxWidth: 700, alignSelf: 'center' },
  actions: { flexDirection: 'row' },
});
