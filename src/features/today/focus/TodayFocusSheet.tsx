/*
 * Lays out the bottom sheet in which the viewer chooses a preset or switches single members on and
 * off, then applies the choice. It is drawn wholly from props: the draft lives with the caller,
 * and each press goes back through a callback. Presets shows which rule is chosen, while
 * FocusMembers shows whom that rule yields, so picking a preset can move the switches below it.
 * Nothing here is saved before onApply is called.
 */
import { StyleSheet, Text, View } from 'react-native';
import { MemberAvatar } from '@/components/members/MemberAvatar';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, BottomSheet, Button, ToggleSwitch, useTheme } from '@/design';
import { isDependentMember } from '@/domain/members/access';
import type { FamilyMember } from '@/domain/records/member';
import type { TodayFocusConfig } from '@/domain/records/todayFocus';
import { FocusPresetRow } from './FocusPresetRow';

/**
 * Shared by the rows with a switch and those without, so that names start at the same distance
 * from the edge.
 */
const AVATAR_SIZE = 34;

type Preset = TodayFocusConfig['preset'];

export interface TodayFocusSheetProps {
  visible: boolean;
  /**
   * Marks the chosen preset only. The switches do not look at it but at draftResolvedIds.
   */
  draftPreset: Preset;
  /** Whom the draft would show, the viewer included. */
  draftResolvedIds: readonly string[];
  supervisedMembers: readonly FamilyMember[];
  viewOnlyAdults: readonly FamilyMember[];
  /**
   * Adults who are listed but cannot be chosen: their rows get no switch.
   */
  privateAdults: readonly FamilyMember[];
  /** The draft is being saved. */
  applying: boolean;
  onSelectPreset: (preset: Preset) => void;
  onToggleMember: (memberId: string) => void;
  onApply: () => void;
  onOpenPrivacy: () => void;
  onClose: () => void;
}

/** Chooses whose intakes Today follows. */
export function TodayFocusSheet(props: TodayFocusSheetProps) {
  // The number on the apply button is the length of draftResolvedIds, so it follows each change of
  // the draft. With the viewer and two others it is 3.
  const { visible, draftResolvedIds, applying, onApply, onOpenPrivacy, onClose } = props;
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <BottomSheet visible={visible} title={t('modals.focus.title')} onClose={onClose}>
      <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
        {t('modals.focus.description')}
      </Text>
      <Presets {...props} />
      <FocusMembers {...props} />
      <Button
        fullWidth
        testID="focus-apply-btn"
        label={t('modals.focus.apply', { count: draftResolvedIds.length })}
        loading={applying}
        onPress={onApply}
      />
      <Button
        variant="ghost"
        size="sm"
        label={t('modals.focus.privacyLink')}
        style={styles.centred}
        onPress={onOpenPrivacy}
      />
    </BottomSheet>
  );
}

/**
 * Listed in the order of display. The const assertion keeps the keys and text names as literal
 * types, so that onSelectPreset gets a valid preset and the text keys built from them can be
 * checked.
 */
const PRESETS = [
  { key: 'ONLY_ME', title: 'onlyMeTitle', subtitle: 'onlyMeSub' },
  { key: 'MY_CARE', title: 'myCareTitle', subtitle: 'myCareSub' },
  { key: 'CUSTOM', title: 'customTitle', subtitle: 'customSub' },
] as const;

/**
 * The recommendation appears on MY_CARE alone, and only while there is a supervised member.
 */
function Presets({ draftPreset, supervisedMembers, onSelectPreset }: TodayFocusSheetProps) {
  const { t } = useAppTranslation('today');
  return (
    <View role="radiogroup" aria-label={t('modals.focus.title')} style={styles.rows}>
      {PRESETS.map(({ key, title, subtitle }) => (
        <FocusPresetRow
          key={key}
          testID={`focus-preset-${key}`}
          title={t(`modals.focus.presets.${title}`)}
          subtitle={t(`modals.focus.presets.${subtitle}`)}
          badge={
            key === 'MY_CARE' && supervisedMembers.length > 0
              ? t('modals.focus.presets.recommended')
              : undefined
          }
          selected={draftPreset === key}
          onSelect={() => onSelectPreset(key)}
        />
      ))}
    </View>
  );
}

/**
 * Lists the people who can be followed, in up to two sections. A section without members is left
 * out together with its heading.
 */
function FocusMembers({
  draftResolvedIds,
  supervisedMembers,
  viewOnlyAdults,
  privateAdults,
  onToggleMember,
}: TodayFocusSheetProps) {
  const { t } = useAppTranslation('today');
  // The value comes from the resolved ids, so a switch is on for a member whom a preset brings in,
  // even if nobody picked that member by hand. The new value given by the switch is ignored:
  // onToggleMember flips whatever the draft holds.
  const switchFor = (member: FamilyMember, subtitle: string) => (
    <View key={member.id} style={styles.member}>
      <MemberAvatar member={member} size={AVATAR_SIZE} />
      <View style={styles.fill}>
        <ToggleSwitch
          label={member.name}
          subtitle={subtitle}
          value={draftResolvedIds.includes(member.id)}
          onValueChange={() => onToggleMember(member.id)}
        />
      </View>
    </View>
  );
  // The lengths are added because both groups share one heading: with no view-only adult and one
  // private adult the sum is 1, and the section still shows.
  return (
    <>
      {supervisedMembers.length > 0 && (
        <View>
          <SectionLabel text={t('modals.focus.sections.dependents')} />
          {supervisedMembers.map((member) =>
            switchFor(member, t(`modals.focus.memberSub.${supervisedKind(member)}`)),
          )}
        </View>
      )}
      {viewOnlyAdults.length + privateAdults.length > 0 && (
        <View>
          <SectionLabel text={t('modals.focus.sections.independentAdults')} />
          {viewOnlyAdults.map((member) => switchFor(member, t('modals.focus.memberSub.sharedView')))}
          {privateAdults.map((member) => (
            <PrivateAdult key={member.id} member={member} />
          ))}
        </View>
      )}
    </>
  );
}

/**
 * Picks the last part of a text key. The test for a dependent must come first, since the roles are
 * told apart only among dependents. One who is neither PET_NO_DEVICE nor CHILD_NO_DEVICE gets the
 * adult text.
 */
function supervisedKind(member: FamilyMember) {
  if (!isDependentMember(member)) return 'ownDeviceSupervised';
  if (member.role === 'PET_NO_DEVICE') return 'petNoDevice';
  return member.role === 'CHILD_NO_DEVICE' ? 'childNoDevice' : 'adultNoDevice';
}

/**
 * Shows that the adult exists and why there is nothing to switch: a badge takes the place of the
 * control, and the row is dimmed.
 */
function PrivateAdult({ member }: { member: FamilyMember }) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <View style={[styles.member, styles.private]}>
      <MemberAvatar member={member} size={AVATAR_SIZE} />
      <View style={styles.fill}>
        <Text style={[typography.titleSm, { color: colors.onSurface }]}>{member.name}</Text>
        <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>
          {t('modals.focus.memberSub.privateHidden')}
        </Text>
      </View>
      <View>
        <Badge icon="sys-security" label={t('modals.focus.privateBadge')} />
      </View>
    </View>
  );
}

function SectionLabel({ text }: { text: string }) {
  const { colors, typography } = useTheme().theme;
  return (
    <Text role="heading" aria-level={3} style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
      {text}
    </Text>
  );
}

/**
 * The zero minWidth lets a long name shrink and wrap beside the avatar instead of pushing the row
 * wider.
 */
const styles = StyleSheet.create({
  rows: { gap: 8 },
  member: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56, paddingVertical: 4 },
  private: { opacity: 0.72 },
  fill: { flex: 1, minWidth: 0 },
  centred: { alignSelf: 'center' },
});
