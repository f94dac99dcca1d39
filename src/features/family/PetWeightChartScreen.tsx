/*
 * Shows a pet's weights against its target range and takes new ones. The weights come from the
 * store's snapshot, narrowed to the pet, so the summary, the trend and the log all draw from the
 * same list. A single weigh-in form, made in WeightPage, feeds both the card on the page and the
 * bottom sheet opened from the header. When no member has the route's id, a notice appears with
 * neither form nor record button, so no weight can be entered.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BottomSheet, Button, Card, KeyboardAwareFormScroll, ScreenHeader, useTheme } from '@/design';
import { weightsOf } from '@/domain/members/weights';
import type { FamilyMember } from '@/domain/records/member';
import { numberOr } from '@/domain/records/storedNumbers';
import { safeGoBack } from '@/platform/navigation';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { useKalvioStore } from '@/store/useKalvioStore';
import { PetNotFound } from './pet/PetNotFound';
import { weightText } from './pet/weight/typedWeight';
import { useWeighIn, type WeighInForm } from './pet/weight/useWeighIn';
import { WeighInFields } from './pet/weight/WeighInFields';
import { WeightLog, WeightSummary, WeightTrend } from './pet/weight/WeightCards';

/** Keeps the last weight clear of the feedback button. */
const SPACE_BELOW = 144;

const goBack = () => safeGoBack(router, '/(tabs)/family');

/** What a pet has weighed, and a place to add to it. */
export function PetWeightChartScreen() {
  const { id = '' } = useRouteParams<'id'>();
  const { t } = useAppTranslation('family');
  const pet = useKalvioStore(({ snapshot }) => snapshot.members.find((member) => member.id === id));
  // The key ties the typed weigh-in to its pet: another id mounts a new page with a new form, so a
  // half-entered weight cannot end up with the wrong animal.
  if (pet) return <WeightPage key={id} pet={pet} />;
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader title={t('weight.screenTitle', { name: t('common.pet') })} onBack={goBack} />
      <PetNotFound onBack={goBack} />
    </SafeAreaView>
  );
}

/**
 * Holds the form for both places of entry. The card saves without a callback, as it stays where it
 * is, while the sheet hands its own closing to the save.
 */
function WeightPage({ pet }: { pet: FamilyMember }) {
  const { colors, spacing, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('family');
  const records = useKalvioStore((state) => state.snapshot.weightRecords);
  const weights = weightsOf(records, pet.id);
  // A pet without petMeta has no bounds at all. The two are read apart from each other: a minimum
  // of null and a maximum of 5 leave min undefined and max at 5, an upper limit on its own.
  const { targetWeightMinKg, targetWeightMaxKg } = pet.petMeta ?? {};
  // The server may send null for none.
  const targets = {
    min: numberOr(targetWeightMinKg, undefined),
    max: numberOr(targetWeightMaxKg, undefined),
  };
  // The form is given the last weight of the list. With weights of 4.1 and 4.3 that is 4.3; with
  // an empty list at(-1) finds nothing and the form gets undefined.
  const form = useWeighIn(pet.id, weights.at(-1)?.weightKg, locale);
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader
        title={t('weight.screenTitle', { name: pet.name })}
        onBack={goBack}
        rightAction={
          <Button
            size="sm"
            icon="sys-add"
            label={t('weight.recordBtn')}
            onPress={() => {
              // The sheet shares its form with the card below, so the form is restarted before the
              // sheet opens; otherwise the sheet could start with what was half typed in the card.
              form.restart();
              setIsSheetOpen(true);
            }}
            testID="weight-record"
          />
        }
      />
      <KeyboardAwareFormScroll
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={[styles.column, { gap: spacing.lg, padding: spacing.lg }]}
      >
        <WeightSummary pet={pet} weights={weights} targets={targets} />
        <WeightTrend weights={weights} targets={targets} />
        <Card testID="weigh-in-form" style={{ gap: spacing.lg }}>
          <Text role="heading" aria-level={2} style={[typography.titleMd, { color: colors.onSurface }]}>
            {t('weight.newWeighInTitle')}
          </Text>
          <WeighInFields
            form={form}
            weightPlaceholder={weightText(undefined, locale)}
            noteLabel={t('weight.noteLabel')}
            notePlaceholder={t('weight.notePlaceholderShort')}
          />
          <Button
            fullWidth
            icon="sys-weight"
            label={t('weight.saveMeasurementBtn')}
            onPress={() => form.save()}
          />
        </Card>
        {weights.length > 0 && <WeightLog weights={weights} />}
      </KeyboardAwareFormScroll>
      <WeighInSheet form={form} visible={isSheetOpen} onClose={() => setIsSheetOpen(false)} />
    </SafeAreaView>
  );
}

interface WeighInSheetProps {
  form: WeighInForm;
  visible: boolean;
  onClose: () => void;
}

/**
 * Cancelling just closes the sheet and leaves the form alone. Saving passes onClose on to
 * form.save, so the form and not the button decides when the sheet goes away.
 */
function WeighInSheet({ form, visible, onClose }: WeighInSheetProps) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('family');
  return (
    <BottomSheet visible={visible} title={t('weight.sheetTitle')} onClose={onClose}>
      <WeighInFields
        form={form}
        noteLabel={t('weight.noteOptionalLabel')}
        notePlaceholder={t('weight.notePlaceholderDetailed')}
        wideNote
      />
      <View style={[styles.buttons, { gap: spacing.sm }]}>
        <Button variant="ghost" label={t('common.cancel')} onPress={() => onClose()} />
        <Button
          icon="sys-confirm"
          label={t('common.save')}
          onPress={() => form.save(onClose)}
          style={styles.rest}
          testID="weigh-in-save"
        />
      </View>
    </BottomSheet>
  );
}

/**
 * The rest style lets the save button take the width that the cancel button leaves over.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', maxWidth: 680, alignSelf: 'center' },
  buttons: { flexDirection: 'row' },
  rest: { flex: 1 },
});
