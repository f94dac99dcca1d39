import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, TextInputField } from '@/design';
import { EditorCard } from './EditorCard';
import { PackagePhoto } from './PackagePhoto';
import { PresetSuggestion } from './PresetSuggestion';
import type { MedicineEditing } from './useMedicineEditor';

/** What the medicine is: its package, name and composition. */
export function IdentityCard(editing: MedicineEditing) {
  const { form, change, formErrorMessage } = editing;
  const { t } = useAppTranslation('cabinet');
  return (
    <EditorCard title={t('edit.identity.title')} beside={<Badge label={t('edit.identity.badge')} />}>
      <PackagePhoto {...editing} />
      <TextInputField
        label={t('edit.identity.nameLabel')}
        placeholder={t('edit.identity.namePlaceholder')}
        hint={t('edit.identity.nameHelper')}
        error={formErrorMessage === 'edit.errors.missingName' ? t(formErrorMessage) : null}
        value={form.name}
        onChangeText={(name) => change({ name })}
        autoCapitalize="sentences"
        autoComplete="off"
        testID="medicine-name"
      />
      <PresetSuggestion {...editing} />
      <TextInputField
        label={t('edit.identity.dosageLabel')}
        placeholder={t('edit.identity.dosagePlaceholder')}
        value={form.strengthText}
        onChangeText={(strengthText) => change({ strengthText })}
        autoComplete="off"
        testID="medicine-strength"
      />
      <TextInputField
        label={t('edit.identity.compositionLabel')}
        placeholder={t('edit.identity.compositionPlaceholder')}
        value={form.composition}
        onChangeText={(composition) => change({ composition })}
        multiline
        numberOfLines={2}
        testID="medicine-composition"
      />
      <TextInputField
        label={t('edit.identity.manufacturerLabel')}
        placeholder={t('edit.identity.manufacturerPlaceholder')}
        value={form.manufacturer}
        onChangeText={(manufacturer) => change({ manufacturer })}
        autoComplete="off"
        testID="medicine-manufacturer"
      />
    </EditorCard>
  );
}
