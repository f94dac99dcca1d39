import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useRoomBetweenBars } from '@/components/layout/useRoomBetweenBars';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, ConfirmDialog, IconButton, KeyboardAwareFormScroll, ScreenHeader, useTheme } from '@/design';
import { calendar } from '@/platform/calendar';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { FormFooter } from './careEvents/FormFooter';
import { CalendarChoice, PlanPreview, WhoFields } from './careEvents/PlanFields';
import { type CareEventParams, useCareEventForm } from './careEvents/useCareEventForm';
import { WhatFields } from './careEvents/WhatFields';
import { WhenFields } from './careEvents/WhenFields';

/** Lets the last fields be scrolled clear of what floats above the footer. */
const SPACE_BELOW = 132;

/** Plans a care event for a person or a pet, or changes one. */
export function NewCareEventScreen() {
  const { memberId, editId } = useRouteParams<'memberId' | 'editId'>();
  return <CareEventFormPage key={`${editId} ${memberId}`} memberId={memberId} editId={editId} />;
}

function CareEventFormPage(params: CareEventParams) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const { top } = useSafeAreaInsets();
  const hasRoom = useRoomBetweenBars();
  const { people, form, isEditing, isSaving, change, save, close, ...leaving } = useCareEventForm(params);
  const footer = <FormFooter isSaving={isSaving} onBack={close} onSave={save} />;
  return (
    <View style={[styles.screen, { paddingTop: top }]}>
      <ScreenHeader
        title={t(isEditing ? 'careEventForm.titleEdit' : 'careEventForm.titleNew')}
        subtitle={t('careEventForm.subtitle')}
        rightAction={
          <IconButton
            icon="sys-close"
            accessibilityLabel={t('careEventForm.closeA11y')}
            onPress={() => close()}
          />
        }
      />
      <KeyboardAwareFormScroll
        extraBottomPadding={hasRoom ? SPACE_BELOW : 0}
        contentContainerStyle={[styles.column, { gap: spacing.lg, padding: spacing.lg }]}
      >
        <Card style={{ gap: spacing.lg }}>
          <WhatFields form={form} people={people} onChange={change} />
        </Card>
        <Card style={{ gap: spacing.lg }}>
          <WhenFields form={form} onChange={change} />
        </Card>
        <Card style={{ gap: spacing.lg }}>
          <WhoFields form={form} people={people} onChange={change} />
        </Card>
        <PlanPreview form={form} people={people} />
        {/* What is in the calendar already is not changed from here. */}
        {calendar.isSupported && !isEditing && <CalendarChoice form={form} onChange={change} />}
        {!hasRoom && footer}
      </KeyboardAwareFormScroll>
      {hasRoom && footer}
      <ConfirmDialog
        danger
        visible={leaving.asksToLeave}
        title={t('careEventForm.exitDialog.title')}
        message={t('careEventForm.exitDialog.message')}
        cancelLabel={t('careEventForm.exitDialog.stay')}
        confirmLabel={t('careEventForm.exitDialog.leave')}
        onCancel={leaving.stay}
        onConfirm={leaving.leave}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', maxWidth: 640, alignSelf: 'center' },
});
