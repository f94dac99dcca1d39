import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardHeight } from '@/components/forms/useKeyboardHeight';
import { useWindowHeight } from '@/components/forms/useWindowHeight';
import { ClinicalSafetyCard } from '@/components/safety/ClinicalSafetyCard';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, useBreakpoint, useTheme } from '@/design';
import { FamilyEmptyState } from '@/shell/sync/FamilyEmptyState';
import { CabinetHeader } from './list/CabinetHeader';
import { type CabinetListFilter, listMedicines } from './list/listMedicines';
import { MedicineRow } from './list/MedicineRow';
import { MedicineSummaryCard } from './list/MedicineSummaryCard';
import { openMedicine, openNewMedicine } from './openMedicine';
import { useCabinet } from './useCabinet';

const FROM_EDGE = 16;
/** Keeps the last row clear of the floating buttons. */
const SPACE_BELOW = 144;
/** In a lower window the header would leave no room for the list, and scrolls with it. */
const LEAST_HEIGHT = 560;

/** The family's medicines, with what is left of each and what needs looking after. */
export function CabinetScreen() {
  const { elevation, spacing, zIndex, componentSizes } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const { isExpanded } = useBreakpoint();
  const insets = useSafeAreaInsets();
  const isLow = useWindowHeight(useKeyboardHeight()) < LEAST_HEIGHT;
  const { facts, safety, members, nameMode, mayAdd, mayEdit } = useCabinet();
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState<CabinetListFilter>('ALL');
  const [selectedId, setSelectedId] = useState<string | null>(null);

  const shown = listMedicines(facts, filter, search);
  const selected = isExpanded ? (shown.find(({ medicine }) => medicine.id === selectedId) ?? shown[0]) : null;
  const header = (
    <CabinetHeader
      cabinet={facts}
      members={members}
      nameMode={nameMode}
      mayScan={mayAdd}
      search={search}
      onSearch={setSearch}
      filter={filter}
      onFilter={setFilter}
    />
  );
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      {!isLow && header}
      <View style={[styles.columns, { maxWidth: componentSizes.maxContentWidth }]}>
        <ScrollView
          testID="cabinet-scroll"
          style={styles.list}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingBottom: SPACE_BELOW }}
        >
          {isLow && header}
          <View style={{ gap: spacing.md, padding: spacing.lg }}>
            {filter !== 'ARCHIVED' && safety.allAlerts.length > 0 && (
              <ClinicalSafetyCard
                alerts={safety.allAlerts}
                showMemberName
                collapsible
                compact
                defaultExpanded={safety.highCount > 0}
              />
            )}
            {shown.map((row) => (
              <MedicineRow
                key={row.medicine.id}
                facts={row}
                members={members}
                nameMode={nameMode}
                alert={safety.alertsByCabinetId[row.medicine.id]?.[0]}
                selected={isExpanded ? row === selected : undefined}
                onPress={isExpanded ? setSelectedId : openMedicine}
              />
            ))}
            {shown.length === 0 && (
              <FamilyEmptyState
                icon="nav-medications"
                title={t(
                  search === '' && filter === 'ALL' ? 'list.empty.emptyTitle' : 'list.empty.searchTitle',
                )}
                description={t(mayAdd ? 'list.empty.canEditDescription' : 'list.empty.readOnlyDescription')}
                actionLabel={mayAdd ? t('list.empty.addAction') : undefined}
                onAction={openNewMedicine}
              />
            )}
          </View>
        </ScrollView>
        {selected && (
          <ScrollView
            style={styles.summary}
            contentContainerStyle={{ paddingVertical: spacing.lg, paddingRight: spacing.lg }}
          >
            <MedicineSummaryCard medicine={selected.medicine} mayEdit={mayEdit(selected.medicine)} />
          </ScrollView>
        )}
      </View>
      {mayAdd && (
        <Button
          size="lg"
          icon="sys-add"
          label={t('list.addFabLabel')}
          accessibilityLabel={t('list.addFabA11y')}
          onPress={openNewMedicine}
          testID="cabinet-add-btn"
          style={[
            elevation.lg,
            { position: 'absolute', right: FROM_EDGE, bottom: FROM_EDGE, zIndex: zIndex.fab },
          ]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  columns: { flex: 1, flexDirection: 'row', width: '100%', alignSelf: 'center' },
  // Written out: the scroll container's own values beat the short form in the browser.
  list: { flexGrow: 7, flexBasis: 0 },
  summary: { flexGrow: 5, flexBasis: 0 },
});
