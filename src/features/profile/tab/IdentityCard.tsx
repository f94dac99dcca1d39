import { Text } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Avatar, Button, resolveAccountAvatarSource, useTheme } from '@/design';
import { openScreen } from '@/shell/navigation/openScreen';
import { CardTexts } from '../CardTexts';
import { PressableCard } from '../PressableCard';
import type { Account } from './useAccount';

/** Who uses the app. It leads to his page in the family. */
export function IdentityCard({ account }: { account: Account }) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const { isSignedIn, member, name, email, photo } = account;
  const openMember = () => {
    if (member) openScreen({ pathname: '/family/member/[id]', params: { id: member.id } });
  };
  return (
    <PressableCard
      onPress={openMember}
      testID="profile-identity"
      beside={
        !isSignedIn && (
          <Button size="sm" label={t('main.signIn')} onPress={() => openScreen('/(auth)/welcome')} />
        )
      }
    >
      <Avatar
        size={54}
        name={name ?? 'Kalvio'}
        initials={member?.initials}
        source={resolveAccountAvatarSource(photo, member)}
      />
      <CardTexts
        title={name ?? t('main.myProfileFallback')}
        subtitle={isSignedIn ? email || t('main.cloudAccount') : t('main.localProfile')}
      >
        <Text style={[typography.labelMd, { color: colors.primary }]}>{t('main.editNameAndPhoto')}</Text>
      </CardTexts>
      {isSignedIn && (
        <DecorativeIcon
          name="sys-chevron-right"
          size={18}
          color={colors.onSurfaceVariant}
          appearance="glyph"
        />
      )}
    </PressableCard>
  );
}
