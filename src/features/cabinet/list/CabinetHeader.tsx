/*
 * Draws the panel above the medicine list: the title with a one-line summary, the buttons for
 * shopping and scanning, the search field and the filter chips. Search text and filter come in as
 * props and changes leave through onSearch and onFilter, so the list itself is narrowed elsewhere.
 * The number of things to buy and the sign that the family's data is on its way are read from
 * hooks here.
 */
import { StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/components/controls/FittedText';
import { GlassBar } from '@/components/layout/GlassBar';
import { restOfRow } from '@/components/layout/restOfRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, IconButton, useTheme } from '@/design';
import type { MemberNameDisplayMode } from '@/domain/records/enumerations';
import type { FamilyMember } from '@/domain/records/member';
import { openScreen } from '@/shell/navigation/openScreen';
import { useFamilyOnItsWay } from '@/shell/sync/useFamilyOnItsWay';
import { useKalvioStore } from '@/store/useKalvioStore';
import type { MedicineFacts } from '../medicineFacts';
import { cabinetSubtitle } from './cabinetSubtitle';
import { FilterChips } from './FilterChips';
import type { CabinetListFilter } from './listMedicines';
import { SearchField } from './SearchField';

const SMALLEST_TITLE = 0.78;

interface CabinetHeaderProps {
  /** All of it, whatever the list shows. */
  cabinet: readonly MedicineFacts[];
  /**
   * Handed on to FilterChips, which leaves out archived members itself, so the whole family may be
   * passed.
   */
  members: readonly FamilyMember[];
  nameMode: MemberNameDisplayMode;
  /**
   * When false, the scan button is left out, not just disabled.
   */
  mayScan: boolean;
  search: string;
  onSearch: (text: string) => void;
  filter: CabinetListFilter;
  onFilter: (filter: CabinetListFilter) => void;
}

/** What the cabinet comes to, the way to shopping and scanning, and what the list is narrowed by. */
export function CabinetHeader({ cabinet, mayScan, search, onSearch, ...filters }: CabinetHeaderProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('cabinet');
  // Takes the place of the subtitle only while the cabinet is empty, so that "no medicines" isn't
  // announced before the data has arrived. Once it is falsy, or the cabinet holds a medicine,
  // cabinetSubtitle speaks.
  const onItsWay = useFamilyOnItsWay();
  // Three items of which one is transferred give 2. The selector returns the number and not the
  // filtered array, because the filter makes a new array on each call, which a comparison by
  // identity would take for a change.
  const toBuy = useKalvioStore(
    ({ snapshot }) => snapshot.shoppingItems.filter((item) => !item.isTransferred).length,
  );
  // The rest object holds members, nameMode, filter and onFilter, which is what FilterChips asks
  // for. A prop added to the header travels there too unless it is taken out by name above.
  return (
    <GlassBar edge="top" style={[styles.panel, { gap: spacing.sm, paddingVertical: spacing.sm }]}>
      <View style={[styles.line, { gap: spacing.sm, paddingHorizontal: spacing.lg }]}>
        <View style={styles.titles}>
          <FittedText
            role="heading"
            aria-level={1}
            minimumScale={SMALLEST_TITLE}
            style={[typography.headlineSm, { color: colors.onSurface }]}
          >
            {t('list.title')}
          </FittedText>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {(cabinet.length === 0 && onItsWay) || cabinetSubtitle(cabinet, locale)}
          </Text>
        </View>
        <Button
          size="sm"
          variant="tonal"
          icon="sys-shopping"
          label={t('list.shoppingButton', { count: toBuy })}
          onPress={() => openScreen('/cabinet/shopping')}
          testID="cabinet-shopping-btn"
        />
        {mayScan && (
          <IconButton
            variant="tonal"
            icon="sys-scan-code"
            accessibilityLabel={t('list.scanA11y')}
            onPress={() => openScreen('/scanner')}
          />
        )}
      </View>
      <View style={{ paddingHorizontal: spacing.lg }}>
        <SearchField label={t('list.searchPlaceholder')} value={search} onChangeText={onSearch} />
      </View>
      <FilterChips {...filters} />
    </GlassBar>
  );
}

const styles = StyleSheet.create({
  panel: { width: '100%' },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  titles: restOfRow(90),
});
