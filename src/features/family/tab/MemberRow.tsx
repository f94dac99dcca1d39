import { Pressable, StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import type { FamilyMember } from '@/domain/records/member';
import { useFamilyOnItsWay } from '@/shell/sync/useFamilyOnItsWay';
import { MemberPortrait } from '../MemberPortrait';
import type { FamilyView } from './familyView';
import { getRoleSubtitle } from './getRoleSubtitle';
import { MemberNameLine } from './MemberNameLine';
import { summarizeToday, type TodaySummary } from './todaySummary';

const AVATAR_SIZE = 48;

interface MemberRowProps {
  member: FamilyMember;
  family: FamilyView;
  /** Absent where a press opens the member's page instead of selecting him. */
  selected?: boolean;
  onPress: (member: FamilyMember) => void;
}

/** A member in the family's list, with what his day comes to. */
export function MemberRow({ member, family, selected, onPress }: MemberRowProps) {
  const { theme } = useTheme();
  const { colors, radius, spacing, typography } = theme;
  const { t, locale } = useAppTranslation('family');
  const { focused, focusHandlers } = useFocusRing();
  const isPet = member.role === 'PET_NO_DEVICE';
  const summary = summarizeToday(member, family, locale);
  const onItsWay = useFamilyOnItsWay();
  const summaryColor: Record<TodaySummary['tone'], string> = {
    success: colors.success,
    error: colors.error,
    muted: colors.onSurfaceVariant,
  };
  const portrait = <MemberPortrait member={member} size={AVATAR_SIZE} />;

  return (
    <Card
      padded={false}
      tone={selected && !isPet ? 'hero3d' : 'lowest'}
      testID={`family-member-${member.id}`}
      style={[
        styles.card,
        { borderRadius: radius.lg },
        // The wider border takes its room from the card's inside.
        selected ? { borderWidth: 2, borderColor: colors.primary } : styles.unselected,
      ]}
    >
      {isPet && <View style={{ paddingLeft: spacing.md }}>{portrait}</View>}
      <Pressable
        {...focusHandlers}
        role="button"
        aria-label={isPet ? t('tab.openPetProfileA11y', { name: member.name }) : undefined}
        accessibilityState={selected === undefined ? undefined : { selected }}
        aria-pressed={selected}
        onPress={() => onPress(member)}
        style={({ pressed }) => [
          styles.body,
          { gap: spacing.md, padding: spacing.md, borderRadius: radius.lg },
          focused ? [ringOutline(colors), styles.innerRing] : noBrowserRing,
          pressed && { opacity: theme.opacity.pressed },
        ]}
      >
        {!isPet && <View aria-hidden>{portrait}</View>}
        <View style={styles.texts}>
          <MemberNameLine member={member} style={typography.titleMd} />
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {getRoleSubtitle(member, family.members, locale)}
          </Text>
          <Text style={[typography.labelLg, { color: summaryColor[summary.tone] }]}>
            {(family.courses.length === 0 && onItsWay) || summary.text}
          </Text>
        </View>
        <DecorativeIcon
          name="sys-chevron-right"
          size={20}
          color={colors.onSurfaceVariant}
          appearance="glyph"
        />
      </Pressable>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  unselected: { padding: 1 },
  body: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center' },
  // The card cuts off what reaches out of it.
  innerRing: { outlineOffset: -3 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
