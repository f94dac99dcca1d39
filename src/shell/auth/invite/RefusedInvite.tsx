import { View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { Banner } from '@/components/layout/Banner';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { InviteRefusal } from './inviteFinding';
import type { FamilyInvite } from './useFamilyInvite';

const LOOKS = {
  expired: { tone: 'error', icon: 'status-missed' },
  used: { tone: 'warning', icon: 'status-attention' },
  organizerConflict: { tone: 'warning', icon: 'sys-sync' },
} as const;

interface RefusedInviteProps {
  invite: FamilyInvite;
  refusal: InviteRefusal;
}

/** Why the invitation leads nowhere, and what can be done instead. */
export function RefusedInvite({ invite, refusal }: RefusedInviteProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('auth');
  const spaceName = useKalvioStore((state) => state.snapshot.spaceName);
  return (
    <View style={{ gap: spacing.lg }}>
      <Banner
        {...LOOKS[refusal]}
        title={t(`invite.${refusal}.title`)}
        message={t(`invite.${refusal}.message`, { spaceName })}
      />
      <View style={{ gap: spacing.sm }}>
        {refusal === 'organizerConflict' ? (
          <Button fullWidth label={t('invite.goToFamilyBtn')} onPress={invite.goToFamily} />
        ) : (
          <Button fullWidth label={t('invite.enterAnotherCodeBtn')} onPress={invite.enterAnotherCode} />
        )}
        {refusal !== 'expired' && (
          <Button
            fullWidth
            variant="outline"
            label={t(refusal === 'used' ? 'invite.close' : 'invite.stayInCurrentSpaceBtn')}
            onPress={invite.close}
          />
        )}
      </View>
    </View>
  );
}
