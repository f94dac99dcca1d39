/*
 * Draws the foot of a medicine's card: a few overlapping avatars, a sentence that names who takes
 * the medicine, and the amount used in a day. The people arrive already resolved by peopleOf
 * through MedicineRow, while the amount is read from the facts, so people can be shown without an
 * amount.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { formatAmount, stockUnitLabel } from '../cabinetText';
import type { MedicineFacts } from '../medicineFacts';
import { QuietAvatar } from '../QuietAvatar';
import { takenByText } from './medicinePeople';

/**
 * One more than takenByText names: four takers give three avatars beside two names and "+2".
 */
const SHOWN_AVATARS = 3;

interface ConsumersStripProps {
  facts: MedicineFacts;
  consumers: readonly FamilyMember[];
  nameMode: MemberNameDisplayMode;
}

/** Who takes a medicine, and how much of it goes in a day. */
export function ConsumersStrip({ facts, consumers, nameMode }: ConsumersStripProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  // Without takers the dividing line goes too, as it is the strip's own top border. This must stay
  // below the hooks, which React needs to run in the same order on each render.
  if (consumers.length === 0) return null;
  // A rate of zero is left out below, and the strip then ends with the names.
  const { totalDaily } = facts.stock;
  return (
    <View
      style={[
        styles.strip,
        { gap: spacing.sm, paddingTop: spacing.sm, borderTopColor: colors.outlineVariant },
      ]}
    >
      <View style={styles.line}>
        {consumers.slice(0, SHOWN_AVATARS).map((member, index) => (
          <View
            key={member.id}
            style={[
              styles.ring,
              { borderColor: colors.surfaceLowest, backgroundColor: colors.surfaceLowest },
              index > 0 && styles.overlapping,
            ]}
          >
            <QuietAvatar member={member} size={22} />
          </View>
        ))}
      </View>
      <Text style={[typography.bodySm, styles.text, { color: colors.onSurfaceVariant }]}>
        {takenByText(consumers, nameMode, locale)}
      </Text>
      {totalDaily > 0 && (
        <Text style={[typography.labelMd, typography.tabular, { color: colors.onSurface }]}>
          {t('forecast.ratePerDayShort', {
            rate: formatAmount(totalDaily, locale),
            unit: stockUnitLabel(facts.medicine, locale),
          })}
        </Text>
      )}
    </View>
  );
}

/**
 * The negative margin pulls the second and third avatar over the one before, and the ring keeps
 * their edges apart. The text takes the width that the avatars and the rate leave.
 */
const styles = StyleSheet.create({
  strip: { flexDirection: 'row', alignItems: 'center', borderTopWidth: 1 },
  line: { flexDirection: 'row' },
  ring: { borderWidth: 1.5, borderRadius: 999 },
  overlapping: { marginLeft: -8 },
  text: { flex: 1, minWidth: 0 },
});
