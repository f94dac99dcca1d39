import { router } from 'expo-router';
import { useRef } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import {
  Banner,
  Button,
  Card,
  KeyboardAwareFormScroll,
  ScreenHeader,
  TextInputField,
  useTheme,
} from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { NewMemberAvatar } from './newMember/NewMemberAvatar';
import { PersonFields } from './newMember/PersonFields';
import { PetFields } from './newMember/PetFields';
import { ProfileTypeTiles } from './newMember/ProfileTypeTiles';
import { useNewMember } from './newMember/useNewMember';

/** Lets the last button be scrolled clear of the feedback button. */
const SPACE_BELOW = 144;

/** Adds one person or pet to the family. */
export function NewFamilyMemberScreen() {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const { preset } = useRouteParams<'preset'>();
  const { form, change, chooseType, nameError, hasFailed, isSaving, save } = useNewMember(preset);
  const nameInput = useRef<TextInput>(null);
  const isPet = form.type === 'pet';

  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader
        title={isPet ? t('newMember.titlePet') : t('newMember.titleMember')}
        onBack={() => safeGoBack(router, '/(tabs)/family')}
      />
      <KeyboardAwareFormScroll
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={[styles.column, { gap: spacing.lg, padding: spacing.lg }]}
      >
        {nameError && (
          <Banner tone="error" title={t('newMember.errors.checkDataTitle')} message={t(nameError)} />
        )}
        <ProfileTypeTiles selected={form.type} onSelect={chooseType} />
        <NewMemberAvatar form={form} onPicture={(picture) => change({ picture })} />
        <Card style={{ gap: spacing.lg }}>
          <TextInputField
            ref={nameInput}
            label={isPet ? t('pet.fields.nameLabel') : t('newMember.memberNameLabel')}
            placeholder={isPet ? t('pet.fields.namePlaceholderNew') : t('newMember.memberNamePlaceholder')}
            value={form.name}
            onChangeText={(name) => change({ name })}
            error={nameError && !form.name.trim() ? t(nameError) : null}
            autoCapitalize="words"
            autoComplete="off"
            testID="new-member-name"
          />
          {isPet ? (
            <PetFields form={form} onChange={change} />
          ) : (
            <PersonFields form={form} onChange={change} />
          )}
          <TextInputField
            label={t('common.notes')}
            placeholder={t('newMember.notesPlaceholder')}
            value={form.notes}
            onChangeText={(notes) => change({ notes })}
            multiline
            numberOfLines={2}
            testID="new-member-notes"
          />
        </Card>
        {hasFailed && <Banner tone="error" title={t('errorState.defaultTitle', { ns: 'ui' })} />}
        <Button
          fullWidth
          size="lg"
          icon="sys-confirm"
          label={t('newMember.createBtn')}
          loading={isSaving}
          // The form is long: the field that is missing may be out of sight.
          onPress={() => save() || nameInput.current?.focus()}
          testID="new-member-create"
        />
      </KeyboardAwareFormScroll>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', maxWidth: 600, alignSelf: 'center' },
});
