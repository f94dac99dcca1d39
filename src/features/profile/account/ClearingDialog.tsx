import { type ComponentProps, useEffect, useState } from 'react';
import { Banner } from '@/components/layout/Banner';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, ConfirmDialog } from '@/design';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { handleExportBackup } from '@/shell/saving/saveBackup';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';

interface ClearingDialogProps extends Omit<ComponentProps<typeof ConfirmDialog>, 'danger' | 'children'> {
  /** The user's present family will be nowhere else, or not all of it. */
  losesFamily: boolean;
}

/** Asks before this device is cleared. Whatever is kept nowhere else is named, and can be saved first. */
export function ClearingDialog({ losesFamily, visible, ...question }: ClearingDialogProps) {
  const { t } = useAppTranslation('profile');
  const formerFamily = useFormerFamily(visible);
  return (
    <ConfirmDialog danger visible={visible && formerFamily !== undefined} {...question}>
      {losesFamily && <SaveBackupButton />}
      {formerFamily && (
        <Banner tone="warning" message={t('security.formerFamilyWarning')}>
          <SaveBackupButton family={formerFamily} />
        </Banner>
      )}
    </ConfirmDialog>
  );
}

function SaveBackupButton({ family }: { family?: AppSnapshot }) {
  const { t } = useAppTranslation('profile');
  const { run } = useSingleFlight<'export'>();
  return (
    <Button
      fullWidth
      size="sm"
      variant="tonal"
      icon="sys-save"
      label={t('security.saveBackupTitle')}
      onPress={() => inBackground(() => run('export', () => handleExportBackup(family)))}
      testID={family ? 'clearing-save-former' : 'clearing-save'}
    />
  );
}

/** The family from before the sign-in, or null when there is none. Undefined until that is known. */
function useFormerFamily(isAsked: boolean): AppSnapshot | null | undefined {
  const [family, setFamily] = useState<AppSnapshot | null>();
  useEffect(() => {
    if (!isAsked) return;
    let isOpen = true;
    const show = (found: AppSnapshot | null) => isOpen && setFamily(found);
    useKalvioStore
      .getState()
      .readFormerFamily()
      .then(show, () => show(null));
    return () => {
      isOpen = false;
      setFamily(undefined);
    };
  }, [isAsked]);
  return family;
}
