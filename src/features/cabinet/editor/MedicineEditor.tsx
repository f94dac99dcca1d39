import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { restOfRow } from '@/components/layout/restOfRow';
import { useJustChanged } from '@/components/presses/useJustChanged';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Banner, Button, KeyboardAwareFormScroll, ScreenHeader, useTheme } from '@/design';
import { isWholePackMedicine } from '@/domain/cabinet/packs';
import { leaveForCabinet } from '../CabinetPage';
import { EditFields, ScannerRow } from './EditFields';
import type { EditorRouteParams } from './prefill';
import { UnitsRestockCard } from './UnitsRestockCard';
import { type MedicineEditing, useMedicineEditor } from './useMedicineEditor';
import { WholePacksRestockCard } from './WholePacksRestockCard';

/** Lets the last button be scrolled clear of the feedback button. */
const SPACE_BELOW = 144;

/** Adds a medicine to the cabinet, changes one or restocks it. */
export function MedicineEditor({ params }: { params: EditorRouteParams }) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  const editing = useMedicineEditor(params);
  const { medicine, isRestocking, formErrorMessage, errorCount, hasFailed } = editing;
  const justChanged = useJustChanged(String(isRestocking));

  if (!editing.canEditThis) {
    return (
      <Page title={t('edit.readOnly.headerTitle')}>
        <View style={[styles.column, { padding: spacing.lg }]}>
          <Banner title={t('edit.readOnly.bannerTitle')} message={t('edit.readOnly.bannerMessage')} />
        </View>
      </Page>
    );
  }
  return (
    <Page title={t(medicine ? 'edit.headerEdit' : 'edit.headerNew')}>
      <KeyboardAwareFormScroll
        // Restocking begins at its top, and so does a form that cannot be saved: there stands why.
        key={`${isRestocking} ${errorCount}`}
        style={justChanged && styles.untouchable}
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={[styles.column, { gap: spacing.lg, padding: spacing.lg }]}
      >
        {medicine && <ModeButtons {...editing} />}
        {!isRestocking && <ScannerRow {...editing} />}
        {formErrorMessage && (
          <Banner tone="error" title={t('edit.errorBannerTitle')} message={t(formErrorMessage)} />
        )}
        {hasFailed && <Banner tone="error" title={t('errorState.defaultTitle', { ns: 'ui' })} />}
        {!isRestocking && <EditFields {...editing} />}
        {medicine && isRestocking && isWholePackMedicine(medicine) && (
          <WholePacksRestockCard {...editing} medicine={medicine} />
        )}
        {medicine && isRestocking && !isWholePackMedicine(medicine) && (
          <UnitsRestockCard {...editing} medicine={medicine} />
        )}
      </KeyboardAwareFormScroll>
    </Page>
  );
}

function Page({ title, children }: { title: string; children: ReactNode }) {
  return (
    <SafeAreaView edges={['top']} style={styles.screen}>
      <ScreenHeader title={title} onBack={leaveForCabinet} />
      {children}
    </SafeAreaView>
  );
}

function ModeButtons({ form, change }: MedicineEditing) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={[styles.modes, { gap: spacing.sm }]}>
      {(['edit', 'replenish'] as const).map((mode) => (
        <Button
          key={mode}
          variant={mode === form.editorMode ? 'primary' : 'tonal'}
          label={t(`common.${mode}`)}
          onPress={() => change({ editorMode: mode })}
          style={styles.mode}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', maxWidth: 580, alignSelf: 'center' },
  untouchable: { pointerEvents: 'none' },
  modes: { flexDirection: 'row', flexWrap: 'wrap' },
  mode: restOfRow(120),
});
