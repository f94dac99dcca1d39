/*
 * Draws the card with the family's name and icon, a line of figures and the badges. The figures
 * are counted from the member lists in the view, whereas the number of the devices badge comes
 * from the cloud overview, so the two can differ.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, useTheme } from '@/design';
import { getRoleLabel } from '@/domain/records/labels';
import type { FamilySettingsView } from './useFamilySettings';

interface HeroCardProps {
  view: FamilySettingsView;
  familyName: string;
  icon: string;
}

/** The family, its size, and the viewer's part in it. */
export function HeroCard({ view, familyName, icon }: HeroCardProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const { activeMembers, archivedMembers, cloudOverview, isViewerOrganizer, viewer } = view;
  // Pets are counted within the active members too: four active members of whom one is a pet give
  // the figures 4 and 1, not 3 and 1.
  const petCount = activeMembers.filter(({ role }) => role === 'PET_NO_DEVICE').length;
  // A figure that would be zero becomes false and is filtered out before joining, so no stray
  // separator is left. The active count stays even at zero.
  const figures = [
    t('settings.hero.activeCount', { count: activeMembers.length }),
    petCount > 0 && t('tab.petsCount', { count: petCount }),
    archivedMembers.length > 0 && t('settings.hero.archivedCount', { count: archivedMembers.length }),
  ];
  // The organizer's badge follows the view's flag and not the viewer's role. A viewer who is not
  // found is labelled as a member with a device. Without a cloud overview the devices badge is
  // missing altogether.
  return (
    <Card tone="hero3d" style={[styles.card, { gap: spacing.lg }]}>
      <DecorativeIcon name={icon} size={72} appearance="3d" />
      <View style={styles.texts}>
        <Text role="heading" aria-level={2} style={[typography.headlineSm, { color: colors.onSurface }]}>
          {familyName}
        </Text>
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {figures.filter(Boolean).join(' · ')}
        </Text>
        <View style={[styles.badges, { gap: spacing.sm }]}>
          {isViewerOrganizer ? (
            <Badge tone="primary" icon="fam-role-organizer" label={getRoleLabel('ORGANIZER', locale)} />
          ) : (
            <Badge
              tone="secondary"
              icon="fam-member"
              label={getRoleLabel(viewer?.role ?? 'MEMBER_WITH_DEVICE', locale)}
            />
          )}
          {cloudOverview && (
            <Badge
              tone="success"
              icon="sys-sync"
              label={t('settings.hero.devicesBadge', { count: cloudOverview.members.length })}
            />
          )}
        </View>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  texts: { ...restOfRow(150), gap: 2 },
  badges: { flexDirection: 'row', flexWrap: 'wrap', marginTop: 6 },
});
