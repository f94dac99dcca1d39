import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useTheme } from '@/design';
import { openNewMember } from '../openNewMember';

const FROM_EDGE = 16;

/** Floats over the list in its lower right corner. */
export function AddMemberButton() {
  const { elevation, zIndex } = useTheme().theme;
  const { t } = useAppTranslation('family');
  return (
    <Button
      size="lg"
      icon="fam-add-member"
      label={t('tab.fabLabel')}
      accessibilityLabel={t('tab.addMemberA11y')}
      onPress={openNewMember}
      testID="family-add-member-btn"
      style={[
        elevation.lg,
        { position: 'absolute', right: FROM_EDGE, bottom: FROM_EDGE, zIndex: zIndex.fab },
      ]}
    />
  );
}
