import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { AvatarImage } from '@/design/avatars/avatarImages';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { Badge, type BadgeTone } from '../controls/Badge';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { Card } from '../layout/Card';
import { restOfRow } from '../layout/restOfRow';
import { useLargeText } from '../layout/useLargeText';
import { Avatar } from './Avatar';

interface FamilyMemberCardProps {
  name: string;
  roleLabel: string;
  subtitle?: string;
  avatarSource?: AvatarImage | null;
  isPet?: boolean;
  badgeLabel?: string;
  badgeTone?: BadgeTone;
  onPress?: () => void;
}

/** A member in a list of the family. */
export function FamilyMemberCard({
  name,
  roleLabel,
  subtitle,
  avatarSource,
  isPet = false,
  badgeLabel,
  badgeTone = 'primary',
  onPress,
}: FamilyMemberCardProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  const largeText = useLargeText();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      onPress={() => onPress?.()}
      style={[{ borderRadius: radius.lg }, focused ? ringOutline(colors) : noBrowserRing]}
    >
      <Card style={[styles.card, { gap: spacing.md }]}>
        <View aria-hidden>
          <Avatar name={name} source={avatarSource} isPet={isPet} size={52} />
        </View>
        <View style={[styles.textsAndBadge, { columnGap: spacing.md, rowGap: spacing.xs }]}>
          <View style={[styles.texts, largeText && styles.wholeLine]}>
            <Text style={[typography.titleMd, { color: colors.onSurface }]}>{name}</Text>
            <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
              {subtitle ? `${roleLabel} · ${subtitle}` : roleLabel}
            </Text>
          </View>
          {badgeLabel ? (
            <View style={styles.badge}>
              <Badge label={badgeLabel} tone={badgeTone} />
            </View>
          ) : null}
        </View>
        <DecorativeIcon
          name="sys-chevron-right"
          size={20}
          color={colors.onSurfaceVariant}
          appearance="glyph"
        />
      </Card>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  textsAndBadge: { flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  texts: restOfRow(140),
  wholeLine: { flexBasis: '100%' },
  badge: { flexShrink: 1 },
});
