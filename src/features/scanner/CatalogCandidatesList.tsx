import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { CatalogMedicine } from '@/data/server/types';
import { Badge, Card, useTheme } from '@/design';
import { CatalogPicture } from './CatalogPicture';
import { MedicineTexts } from './MedicineTexts';
import { medicineDetails } from './medicineDetails';
import { nameOf, prefillFromMedicine, type ScanPrefill } from './scanPrefill';

const SHOWN_RESULTS = 8;
const PICTURE_SIZE = 48;

interface CatalogCandidatesListProps {
  /** Best first. */
  results: readonly CatalogMedicine[];
  isOfflineResults?: boolean;
  onSelectCandidate: (prefill: ScanPrefill) => void;
}

/** The medicines that a search or a photo has found, each to be taken with one press. */
export function CatalogCandidatesList({
  results,
  isOfflineResults = false,
  onSelectCandidate,
}: CatalogCandidatesListProps) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('report');
  if (results.length === 0) return null;
  const count = results.length;
  return (
    <View style={{ gap: spacing.sm }}>
      <Text role="heading" aria-level={2} style={[typography.titleSm, { color: colors.onSurface }]}>
        {isOfflineResults
          ? t('scanner.catalog.offlineMatchesTitle', { count })
          : t('scanner.catalog.matchesTitle', { count })}
      </Text>
      {results.slice(0, SHOWN_RESULTS).map((medicine, place) => (
        <Candidate
          key={`${place} ${medicine.id ?? nameOf(medicine)}`}
          medicine={medicine}
          onPress={() => onSelectCandidate(prefillFromMedicine(medicine))}
        />
      ))}
    </View>
  );
}

function Candidate({ medicine, onPress }: { medicine: CatalogMedicine; onPress: () => void }) {
  const { radius, spacing } = useTheme().theme;
  const { t, locale } = useAppTranslation('report');
  return (
    <PressArea onPress={onPress} testID="scanner-candidate" style={{ borderRadius: radius.lg }}>
      <Card style={[styles.card, { gap: spacing.md, padding: spacing.md }]}>
        <CatalogPicture photoUrl={medicine.photoUrl} form={medicine.formType} size={PICTURE_SIZE} />
        <MedicineTexts
          inList
          title={nameOf(medicine)}
          dosage={medicine.dosageText}
          composition={medicine.composition || medicine.inn}
          details={medicineDetails(medicine, locale)}
        />
        <View style={styles.badge}>
          <Badge tone="primary" label={t('scanner.catalog.addBadge')} />
        </View>
      </Card>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  badge: { flexShrink: 0 },
});
