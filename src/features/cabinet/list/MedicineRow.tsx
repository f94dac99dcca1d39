/*
 * Draws one medicine of the list as a card that can be pressed: form and owner with a stock badge
 * on top, then picture, name, warnings and details, then who takes it. The row resolves the people
 * and sums up the packs once, and hands the results to the helpers that word the badge, the
 * details, the owner and the strip. Whether a press selects the medicine or opens its page is up
 * to onPress; the row only shows the selection it is given.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Badge, Card, useTheme } from '@/design';
import { summarizeMedicinePacks } from '@/domain/cabinet/packs';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import { getFormLabel } from '@/domain/records/labels';
import type { FamilyMember } from '@/domain/records/member';
import { trimmed } from '@/domain/records/storedTexts';
import type { ClinicalAlert, ClinicalAlertKind } from '@/domain/safety/alerts';
import { MedicinePicture } from '../MedicinePicture';
import type { MedicineFacts } from '../medicineFacts';
import { QuietAvatar } from '../QuietAvatar';
import { ConsumersStrip } from './ConsumersStrip';
import { type MedicinePeople, ownerText, peopleOf } from './medicinePeople';
import { metaLine } from './metaLine';
import { stockStatus } from './stockStatus';

interface MedicineRowProps {
  facts: MedicineFacts;
  /**
   * Should include archived members: peopleOf looks owners up here by id, and an owner who is
   * missing makes the medicine read as shared.
   */
  members: readonly FamilyMember[];
  nameMode: MemberNameDisplayMode;
  /** The worst that the safety check has found about the medicine. */
  alert: ClinicalAlert | undefined;
  /** Absent where a press opens the medicine's page instead of selecting it. */
  selected?: boolean;
  onPress: (medicineId: string) => void;
}

/**
 * The whole card is a single press area, so the word "open" at its end is plain text without a
 * handler of its own.
 */
export function MedicineRow({ facts, members, nameMode, alert, selected, onPress }: MedicineRowProps) {
  const { theme } = useTheme();
  const { colors, radius, spacing, typography } = theme;
  const { t, locale } = useAppTranslation('cabinet');
  const { medicine } = facts;
  // The owner mark, the pet check, the badge for the exclusive owner and the strip all draw on
  // this one result, so they agree on who is who.
  const people = peopleOf(facts, members);
  // Shared by the stock badge and the details line, so that both describe the same state of the
  // packs.
  const packs = summarizeMedicinePacks(medicine, locale);
  // The composition goes before the inn: with "ibuprofen 20 mg/ml" and "Ibuprofen" the first is
  // shown. The || matters, as a blank composition must give way too, which ?? would not do for an
  // empty string. With both blank the line is left out.
  const substance = trimmed(medicine.composition) || trimmed(medicine.inn);
  // Border and padding add up to spacing.md either way. If that were 16, it would be 1 + 15 or 2 +
  // 14, so the content doesn't move when the row is selected.
  const border = selected ? 2 : 1;
  // Undefined and false differ here: undefined leaves the selected and pressed states out, while
  // false would present a row that opens a page as a toggle that is off.
  return (
    <PressArea
      accessibilityState={selected === undefined ? undefined : { selected }}
      aria-pressed={selected}
      testID={`cabinet-medicine-${medicine.id}`}
      onPress={() => onPress(medicine.id)}
      style={{ borderRadius: radius.lg }}
    >
      <Card
        style={{
          gap: spacing.sm,
          // The wider border takes its room from the card's inside.
          padding: spacing.md - border,
          borderWidth: border,
          borderColor: selected ? colors.primary : colors.outlineVariant,
        }}
      >
        <View style={[styles.line, styles.wrapping, { columnGap: spacing.sm, rowGap: spacing.xs }]}>
          <View style={[styles.line, styles.origin]}>
            <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>
              {getFormLabel(medicine.form, locale)}
            </Text>
            <OwnerMark facts={facts} people={people} nameMode={nameMode} />
          </View>
          <View style={styles.end}>
            <Badge {...stockStatus(facts, packs, people.owner?.role === 'PET_NO_DEVICE', locale)} />
          </View>
        </View>

        <View style={[styles.line, styles.wrapping, { columnGap: spacing.md, rowGap: spacing.xs }]}>
          <MedicinePicture medicine={medicine} size={46} tileSize={44} tileIconSize={31} />
          <View style={styles.texts}>
            <View style={[styles.line, styles.wrapping, { columnGap: spacing.sm, rowGap: spacing.xs }]}>
              <Text style={[typography.titleMd, styles.name, { color: colors.onSurface }]}>
                {medicine.name}
              </Text>
              {trimmed(medicine.strengthText) !== '' && <Badge label={trimmed(medicine.strengthText)} />}
              {people.exclusiveOwner && (
                <Badge
                  tone="primary"
                  icon="sys-security"
                  label={t('list.onlyOwner', {
                    name: formatMemberDisplayName(people.exclusiveOwner, nameMode, true),
                  })}
                />
              )}
              {alert && (
                <Badge
                  tone={alert.severity === 'high' ? 'error' : 'warning'}
                  label={t(ALERT_LABELS[alert.kind])}
                />
              )}
            </View>
            {substance !== '' && (
              <Text numberOfLines={1} style={[typography.bodySm, { color: colors.primary }]}>
                {substance}
              </Text>
            )}
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
              {metaLine(facts, packs, locale)}
            </Text>
          </View>
          <Text style={[typography.labelLg, { color: colors.primary }]}>{t('common.open')}</Text>
        </View>

        <ConsumersStrip facts={facts} consumers={people.consumers} nameMode={nameMode} />
      </Card>
    </PressArea>
  );
}

/**
 * The Record type makes a new kind of alert fail to compile until it has a label. Two kinds share
 * the interaction text. The badge's colour doesn't depend on the kind: a severity of "high" gives
 * the error tone and any other the warning tone.
 */
const ALERT_LABELS: Record<ClinicalAlertKind, TextKey<'cabinet'>> = {
  ALLERGY_MATCH: 'list.safetyBadge.allergy',
  DUPLICATE_INN: 'list.safetyBadge.duplicateInn',
  THERAPEUTIC_DUPLICATE: 'list.safetyBadge.interaction',
  INTERACTION: 'list.safetyBadge.interaction',
};

interface OwnerMarkProps {
  facts: MedicineFacts;
  people: MedicinePeople;
  nameMode: MemberNameDisplayMode;
}

/**
 * Chooses one of three marks, and the order counts: private comes before anything about people,
 * then the avatar, then words.
 */
function OwnerMark({ facts, people, nameMode }: OwnerMarkProps) {
  const { colors, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  // The fragment makes icon and text direct children of the line around them, so that line's gap
  // of 4 sets them apart.
  if (facts.medicine.visibility === 'PRIVATE') {
    return (
      <>
        <DecorativeIcon name="sys-security" size={14} color={colors.primary} />
        <Text style={[typography.labelMd, { color: colors.primary }]}>{t('list.privateTag')}</Text>
      </>
    );
  }
  // Without an owner there is no avatar to show, so this mode falls through to the text, which
  // then names the shared cabinet.
  if (nameMode === 'AVATAR_ONLY' && people.owner) return <QuietAvatar member={people.owner} size={20} />;
  // Dot and words form one string, so they wrap and shrink as one text.
  return (
    <Text
      style={[typography.labelMd, styles.owner, { color: colors.onSurfaceVariant }]}
    >{`· ${ownerText(facts, people, nameMode, locale)}`}</Text>
  );
}

/**
 * The automatic margin keeps the stock badge at the right edge even when it wraps to a line of its
 * own. React Native doesn't shrink items by default, so the name needs flexShrink to wrap inside
 * the card when it is long.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  origin: { flexGrow: 1, flexShrink: 1, minWidth: 0, gap: 4 },
  owner: { flexShrink: 1 },
  end: { marginLeft: 'auto' },
  texts: { ...restOfRow(140), gap: 2 },
  name: { flexShrink: 1 },
});
