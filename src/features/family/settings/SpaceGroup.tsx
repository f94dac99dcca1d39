import { useState } from 'react';
import { AvatarTile, AvatarTiles } from '@/components/photos/AvatarTile';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import {
  Button,
  KalvioIcon,
  resolveFamilyGroupIcon,
  SettingsCollapsibleRow,
  SettingsGroup,
  TextInputField,
} from '@/design';
import { changeSettings } from './changeSettings';
import type { FamilySettingsView } from './useFamilySettings';

const ICON_SIZE = 56;

/** Without a key the picture follows the members. */
const iconOptions: readonly { key: string | null; label: TextKey<'family'> }[] = [
  { key: null, label: 'settings.spaceIcons.auto' },
  { key: 'fam-group', label: 'settings.spaceIcons.family' },
  { key: 'fam-group-one-child', label: 'settings.spaceIcons.oneChild' },
  { key: 'fam-group-two-children', label: 'settings.spaceIcons.twoChildren' },
  { key: 'fam-group-one-child-cat', label: 'settings.spaceIcons.oneChildCat' },
  { key: 'fam-group-one-child-dog', label: 'settings.spaceIcons.oneChildDog' },
  { key: 'fam-group-one-child-two-pets', label: 'settings.spaceIcons.oneChildTwoPets' },
  { key: 'fam-group-two-children-one-pet', label: 'settings.spaceIcons.twoChildrenOnePet' },
  { key: 'fam-group-two-children-two-pets', label: 'settings.spaceIcons.twoChildrenTwoPets' },
];

interface SpaceGroupProps {
  view: FamilySettingsView;
  icon: string;
  isRenaming: boolean;
  onRename: (name: string) => void;
}

/** The family's name and picture. */
export function SpaceGroup(props: SpaceGroupProps) {
  const { t } = useAppTranslation('family');
  return (
    <SettingsGroup title={t('settings.groups.space')}>
      <NameRow {...props} />
      <IconRow {...props} />
    </SettingsGroup>
  );
}

function NameRow({ view, isRenaming, onRename }: SpaceGroupProps) {
  const { t } = useAppTranslation('family');
  const { spaceName, isViewerOrganizer } = view;
  // A new name that comes from elsewhere takes the place of what is being typed.
  const [draft, setDraft] = useState({ text: spaceName, of: spaceName });
  if (draft.of !== spaceName) setDraft({ text: spaceName, of: spaceName });
  const name = draft.text.trim();
  return (
    <SettingsCollapsibleRow
      {...view.rowOf('space-name')}
      icon="sys-edit"
      title={t('settings.spaceName.title')}
      subtitle={isViewerOrganizer ? undefined : t('settings.spaceName.hintReadOnly')}
      valueLabel={spaceName}
      disabled={!isViewerOrganizer}
      testID="family-space-name"
    >
      <TextInputField
        label={t('settings.spaceName.title')}
        placeholder={t('settings.spaceName.placeholder')}
        hint={t('settings.spaceName.hintOrganizer')}
        value={draft.text}
        onChangeText={(text) => setDraft({ text, of: spaceName })}
        autoComplete="off"
        testID="family-space-name-field"
      />
      <Button
        size="sm"
        label={t('common.save')}
        loading={isRenaming}
        disabled={name === '' || name === spaceName}
        onPress={() => onRename(name)}
        testID="family-space-name-save"
      />
    </SettingsCollapsibleRow>
  );
}

function IconRow({ view, icon }: SpaceGroupProps) {
  const { t } = useAppTranslation('family');
  const { activeMembers, settings, isViewerOrganizer } = view;
  const chosenKey = settings.spaceIconKey || null;
  const chosen = iconOptions.find(({ key }) => key === chosenKey);
  const choose = (spaceIconKey: string | null) => {
    changeSettings({ spaceIconKey }, `settings.toasts.${spaceIconKey ? 'iconUpdated' : 'iconAuto'}`);
    view.closeRow();
  };
  return (
    <SettingsCollapsibleRow
      {...view.rowOf('space-icon')}
      isLast
      icon={icon}
      iconAppearance="3d"
      title={t('settings.spaceIcon.title')}
      valueLabel={t(chosen?.label ?? 'settings.spaceIcons.auto')}
      disabled={!isViewerOrganizer}
      testID="family-space-icon"
    >
      <AvatarTiles>
        {iconOptions.map(({ key, label }) => (
          <AvatarTile
            key={label}
            label={t(label)}
            selected={key === chosenKey}
            onPress={() => choose(key)}
            testID={`family-icon-${key ?? 'auto'}`}
          >
            <KalvioIcon
              name={key ?? resolveFamilyGroupIcon(activeMembers)}
              size={ICON_SIZE}
              appearance="3d"
            />
          </AvatarTile>
        ))}
      </AvatarTiles>
    </SettingsCollapsibleRow>
  );
}
