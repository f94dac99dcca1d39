import { StyleSheet, View } from 'react-native';
import { FieldCaption } from '@/components/forms/FieldCaption';
import { Note } from '@/components/layout/Note';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Checkbox, Chip, TextInputField, useTheme } from '@/design';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { BirthDateField } from './BirthDateField';
import type { NewMemberForm } from './newMemberForm';

export interface FieldsProps {
  form: NewMemberForm;
  onChange: (changed: Partial<NewMemberForm>) => void;
}

export function PersonFields({ form, onChange }: FieldsProps) {
  const { t } = useAppTranslation('family');
  return (
    <>
      <BirthDateField label={t('newMember.birthDateOptionalLabel')} form={form} onChange={onChange} />
      {form.type === 'adult' && <DeviceFields form={form} onChange={onChange} />}
      <TextInputField
        label={t('newMember.allergiesLabel')}
        placeholder={t('newMember.allergiesPlaceholder')}
        value={form.allergies}
        onChangeText={(allergies) => onChange({ allergies })}
        testID="new-member-allergies"
      />
    </>
  );
}

/** What somebody with a phone of his own may do, and how he gets in. */
function DeviceFields({ form, onChange }: FieldsProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const isSignedIn = useKalvioStore((state) => accessTokenOf(state) !== null);
  return (
    <>
      <View style={{ gap: spacing.sm }}>
        <FieldCaption>{t('newMember.spaceRoleLabel')}</FieldCaption>
        <View style={[styles.chips, { gap: spacing.sm }]}>
          <Chip
            label={t('newMember.roleChipMember')}
            selected={form.role === 'MEMBER_WITH_DEVICE'}
            onPress={() => onChange({ role: 'MEMBER_WITH_DEVICE' })}
          />
          <Chip
            label={t('newMember.roleChipHelper')}
            selected={form.role === 'HELPER'}
            onPress={() => onChange({ role: 'HELPER' })}
          />
        </View>
      </View>
      {isSignedIn ? (
        <Checkbox
          label={t('newMember.createInviteNowLabel')}
          checked={form.invites}
          onToggle={(invites) => onChange({ invites })}
        />
      ) : (
        <Note tone="warning" icon="status-attention" text={t('memberDetail.silentUntilJoined')} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
});
