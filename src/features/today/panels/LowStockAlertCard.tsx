/*
 * Draws a warning card for one medicine that runs low, or nothing if there is none. The medicine,
 * its remaining amount, its owner and the days left come in ready; this code only chooses the
 * wording and formats it. A press anywhere on the card passes the medicine's id to the caller.
 */
import { StyleSheet, Text, View } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { PressArea } from '@/components/controls/PressArea';
import { restOfRow } from '@/components/layout/restOfRow';
import { formatNumberLocalized } from '@/core/numbers';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design';
import { stockUnitOfMedicine } from '@/domain/cabinet/stockUnit';
import { formatMemberDisplayName } from '@/domain/members/memberIdentity';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import { getUnitLabel } from '@/domain/records/labels';
import type { LowStockMedicine } from '../todayTypes';

export interface LowStockAlertCardProps {
  /**
   * Null leaves the card out and takes no room.
   */
  lowStockMed: LowStockMedicine | null;
  memberNameDisplayMode: MemberNameDisplayMode;
  onOpenCabinetItem: (medicineId: string) => void;
}

/** Points at a medicine of the cabinet that runs low. */
export function LowStockAlertCard({ lowStockMed, ...rest }: LowStockAlertCardProps) {
  // Null is returned as it is, which React draws as nothing. The hooks sit in Alert, so they run
  // only when there is a medicine.
  return lowStockMed && <Alert {...rest} medicine={lowStockMed} />;
}

interface AlertProps extends Omit<LowStockAlertCardProps, 'lowStockMed'> {
  medicine: LowStockMedicine;
}

function Alert({
  medicine: { cab, rem, owner, daysLeft },
  memberNameDisplayMode,
  onOpenCabinetItem,
}: AlertProps) {
  const { colors, elevation, radius, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('today');
  // One colour for both icons and all text, as they lie on the same warningContainer ground.
  const color = colors.onWarningContainer;
  // Shared by both wordings below, so amount and unit read the same with and without the days.
  const stock = {
    amount: formatNumberLocalized(rem, 2, locale),
    unit: getUnitLabel(stockUnitOfMedicine(cab), locale),
  };
  // The title names the owner only if there is one. `daysLeft` is compared with null and not just
  // tested for truth: 0 is a real value and must still give the wording with days.
  return (
    <PressArea
      testID="today-low-stock"
      onPress={() => onOpenCabinetItem(cab.id)}
      style={[
        styles.card,
        elevation.sm,
        {
          gap: spacing.xs,
          padding: spacing.md,
          borderRadius: radius.lg,
          backgroundColor: colors.warningContainer,
        },
      ]}
    >
      <View style={[styles.iconAndTexts, { columnGap: spacing.md, rowGap: spacing.xs }]}>
        <DecorativeIcon name="nav-medications" size={28} color={color} />
        <View style={styles.texts}>
          <Text style={[typography.titleSm, { color }]}>
            {owner
              ? t('sidePanels.lowStock.titleWithOwner', {
                  name: cab.name,
                  owner: formatMemberDisplayName(owner, memberNameDisplayMode, true),
                })
              : t('sidePanels.lowStock.title', { name: cab.name })}
          </Text>
          <Text style={[typography.bodySm, { color }]}>
            {daysLeft === null
              ? t('sidePanels.lowStock.remaining', stock)
              : t('sidePanels.lowStock.remainingWithDays', { ...stock, days: daysLeft })}
          </Text>
        </View>
      </View>
      <DecorativeIcon name="sys-chevron-right" size={20} color={color} appearance="glyph" />
    </PressArea>
  );
}

/**
 * `iconAndTexts` takes the width beside the chevron and may wrap, so in a narrow card the texts go
 * below the icon while the chevron stays at the end.
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  iconAndTexts: { flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  texts: { ...restOfRow(150), gap: 2 },
});
