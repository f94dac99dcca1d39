import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { formatFullDateLocalized } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, IconButton, useTheme } from '@/design';
import { getRoleLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { textsOf } from '@/domain/records/storedLists';
import { roleIcon } from '../roleIcon';

const AVATAR_SIZE = 84;

interface ProfileCardProps {
  member: FamilyMember;
  canEdit: boolean;
  onChangePhoto: () => void;
  onChangeName: () => void;
}

/** Who the member is. */
export function ProfileCard({ member, canEdit, onChangePhoto, onChangeName }: ProfileCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { birthDateIso, hasOwnDevice, role, allergies, notes } = member;
  const facts = [
    birthDateIso && formatFullDateLocalized(birthDateIso, locale),
    hasOwnDevice ? t('common.ownDevice') : t('common.noDevice'),
  ];
  return (
    <Card tone="glass" testID="member-profile" style={{ gap: spacing.md }}>
      <View style={[styles.line, styles.wrapping, { gap: spacing.lg }]}>
        <Portrait member={member} onChange={canEdit ? onChangePhoto : undefined} />
        <View style={styles.texts}>
          <View style={styles.line}>
            <Text
              role="heading"
              aria-level={2}
              style={[typography.headlineSm, styles.name, { color: colors.onSurface }]}
            >
              {member.name}
            </Text>
            {canEdit && (
              <IconButton
                icon="sys-edit"
                accessibilityLabel={t('memberDetail.changeNameA11y')}
                onPress={onChangeName}
                testID="member-edit-name"
              />
            )}
          </View>
          <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
            {facts.filter(Boolean).join(' · ')}
          </Text>
        </View>
      </View>
      <View style={[styles.line, styles.wrapping, { gap: spacing.sm }]}>
        <Badge
          tone={role === 'ORGANIZER' ? 'primary' : 'neutral'}
          icon={roleIcon(role)}
          label={getRoleLabel(role, locale)}
        />
        {textsOf(allergies).map((allergy, index) => (
          <Badge key={index} tone="error" label={t('memberDetail.allergyBadge', { allergy })} />
        ))}
      </View>
      {notes ? (
        <View
          style={[
            styles.notes,
            { gap: spacing.xs, paddingTop: spacing.md, borderTopColor: colors.outlineVariant },
          ]}
        >
          <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{t('common.notes')}</Text>
          <Text style={[typography.bodyMd, { color: colors.onSurface }]}>{notes}</Text>
        </View>
      ) : null}
    </Card>
  );
}

function Portrait({ member, onChange }: { member: FamilyMember; onChange?: () => void }) {
  const { colors, radius } = useTheme().theme;
  const { t } = useAppTranslation('family');
  const picture = <MemberAvatar member={member} size={AVATAR_SIZE} />;
  if (!onChange) return picture;
  return (
    <PressArea
      aria-label={t('memberDetail.changePhotoA11y')}
      testID="member-change-photo"
      onPress={onChange}
      style={{ borderRadius: radius.full }}
    >
      {picture}
      <View
        style={[
          styles.camera,
          { borderRadius: radius.full, backgroundColor: colors.primary, borderColor: colors.surface },
        ]}
      >
        <DecorativeIcon name="sys-camera" size={16} color={colors.onPrimary} appearance="glyph" />
      </View>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  texts: restOfRow(210),
  name: { flexShrink: 1, minWidth: 0 },
  notes: { borderTopWidth: 1 },
  camera: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
  },
});
