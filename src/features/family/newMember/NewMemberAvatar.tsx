import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { AvatarSheet } from '@/components/photos/AvatarSheet';
import { chooseAvatarPhoto } from '@/components/photos/chooseAvatarPhoto';
import { PersonPortraits } from '@/components/photos/PersonPortraits';
import { PetAvatars } from '@/components/photos/PetAvatars';
import type { PhotoSource } from '@/components/photos/pickPhoto';
import { useIsTight } from '@/components/photos/useIsTight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Avatar, Button, Card, PetPortraitAvatar, resolveMemberAvatarSource, useTheme } from '@/design';
import { useKalvioStore } from '@/store/useKalvioStore';
import { type ChosenPicture, type NewMemberForm, petPreview } from './newMemberForm';

const PREVIEW_SIZE = 88;

interface NewMemberAvatarProps {
  form: NewMemberForm;
  onPicture: (picture: ChosenPicture) => void;
}

/** The picture as it will be, and the sheet that changes it. */
export function NewMemberAvatar({ form, onPicture }: NewMemberAvatarProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const [sheetOpen, setSheetOpen] = useState(false);
  const isPet = form.type === 'pet';
  const isTight = useIsTight();
  const { avatarBase64, avatarLocalKey, avatarIconKey } = form.picture;

  const choose = (picture: ChosenPicture) => {
    setSheetOpen(false);
    onPicture(picture);
  };
  const choosePhoto = async (from: PhotoSource) => {
    setSheetOpen(false);
    const photo = await chooseAvatarPhoto(from, {
      showToast: useKalvioStore.getState().showToast,
      galleryRefused: 'avatar.galleryDeniedToast',
    });
    if (photo) onPicture({ avatarBase64: photo });
  };

  return (
    <Card style={[styles.card, { gap: spacing.md }]}>
      {isPet ? (
        <PetPortraitAvatar
          name={form.name.trim() || t('common.pet')}
          source={resolveMemberAvatarSource(petPreview(form))}
          hasUserPhoto={Boolean(avatarBase64)}
          interactive={false}
          size={PREVIEW_SIZE}
        />
      ) : (
        <Avatar
          name={form.name.trim() || t('newMember.avatarFallbackName')}
          source={resolveMemberAvatarSource(form.picture)}
          size={PREVIEW_SIZE}
        />
      )}
      <Button
        variant="tonal"
        icon="sys-photo"
        // A button has one line.
        label={isPet && !isTight ? t('newMember.choosePhotoOr3dBtn') : t('newMember.choosePhotoBtn')}
        onPress={() => setSheetOpen(true)}
        testID="new-member-photo"
      />
      <Text style={[typography.bodySm, styles.hint, { color: colors.onSurfaceVariant }]}>
        {isPet ? t('newMember.avatarHintPet') : t('newMember.avatarHintMember')}
      </Text>

      <AvatarSheet
        visible={sheetOpen}
        title={t('avatar.chooseTitle')}
        onClose={() => setSheetOpen(false)}
        onPhoto={(from) => void choosePhoto(from)}
        hint={isPet ? t('avatar.choosePet3dHint') : t('avatar.orPresetPortraits')}
        withoutLabel={isPet ? t('avatar.autoBySpeciesShort') : t('avatar.noPhotoInitials')}
        onWithout={() => choose({})}
      >
        {isPet ? (
          <PetAvatars
            selected={avatarIconKey ?? avatarLocalKey ?? null}
            onSpecies={({ icon }) => choose({ avatarIconKey: icon })}
            onCatPortrait={() => choose({ avatarLocalKey: 'barsik' })}
          />
        ) : (
          <PersonPortraits onChoose={(portrait) => choose({ avatarLocalKey: portrait })} />
        )}
      </AvatarSheet>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center' },
  hint: { textAlign: 'center' },
});
