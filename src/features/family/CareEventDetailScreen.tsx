import { router, useNavigation } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Button, ConfirmDialog, IconButton, ScreenHeader, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';
import { NotFound } from '@/shell/navigation/NotFound';
import { openScreen } from '@/shell/navigation/openScreen';
import { useRouteParams } from '@/shell/navigation/useRouteParams';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CareEventHistory, CareEventNotes, CareEventSummary } from './careEvents/CareEventCards';
import { isPet } from './careEvents/careEventForm';
import { followInCalendar } from './careEvents/followInCalendar';
import { toggleDone } from './careEvents/toggleDone';
import { type CareEventView, useCareEvent } from './careEvents/useCareEvent';
import { memberHref } from './tab/memberHref';

/** Keeps the last button clear of the feedback button. */
const SPACE_BELOW = 144;

const goBack = () => safeGoBack(router, '/(tabs)/family');

/** The page of one care event. */
export function CareEventDetailScreen() {
  const { id = '' } = useRouteParams<'id'>();
  const stored = useCareEvent(id);
  // The event is gone at once, the screen only when that is saved: until then it goes on showing the event.
  const [deleted, setDeleted] = useState<CareEventView | null>(null);
  const navigation = useNavigation();
  const view = stored ?? deleted;
  if (!view) return <EventNotFound />;

  const deleteEvent = async () => {
    setDeleted(view);
    await useKalvioStore
      .getState()
      .deleteCareEvent(view.event.id)
      .catch((error: unknown) => {
        setDeleted(null);
        throw error;
      });
    followInCalendar(useKalvioStore.getState(), view.event);
    if (navigation.isFocused()) goBack();
  };
  return <EventPage view={view} onDelete={() => startSaving(deleteEvent)} />;
}

function EventNotFound() {
  const { t } = useAppTranslation('today');
  return (
    <Page>
      <NotFound
        icon="fam-care-event"
        title={t('careEventDetail.notFoundTitle')}
        description={t('careEventDetail.notFoundDescription')}
        actionLabel={t('common.back', { ns: 'ui' })}
        onBack={goBack}
      />
    </Page>
  );
}

function EventPage({ view, onDelete }: { view: CareEventView; onDelete: () => void }) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  const [asksToDelete, setAsksToDelete] = useState(false);
  const { event, member, mayAct } = view;
  const isDone = event.status === 'DONE';
  const toggle = () =>
    toggleDone(event, {
      done: t('careEventDetail.toastMarkedDone'),
      returned: t('careEventDetail.toastReturned'),
    });
  return (
    <Page actions={mayAct && <HeaderActions view={view} />}>
      <CareEventSummary {...view} />
      <CareEventNotes notes={event.notes} />
      <CareEventHistory event={event} />
      <View style={{ gap: spacing.md }}>
        {mayAct && (
          <Button
            fullWidth
            size="lg"
            icon="sys-confirm"
            variant={isDone ? 'secondary' : 'primary'}
            label={t(isDone ? 'careEventDetail.returnToScheduled' : 'careEventDetail.markDone')}
            onPress={() => startSaving(toggle)}
            testID="care-event-toggle"
          />
        )}
        {member && (
          <Button
            fullWidth
            variant="tonal"
            label={t(isPet(member) ? 'careEventDetail.petProfile' : 'careEventDetail.memberProfile', {
              name: member.name,
            })}
            onPress={() => openScreen(memberHref(member))}
          />
        )}
        {mayAct && (
          <Button
            fullWidth
            size="sm"
            variant="danger"
            icon="sys-delete"
            label={t('careEventDetail.deleteBtn')}
            onPress={() => setAsksToDelete(true)}
          />
        )}
      </View>
      <ConfirmDialog
        danger
        visible={asksToDelete}
        title={t('careEventDetail.deleteDialog.title', { title: event.title })}
        message={t('careEventDetail.deleteDialog.message')}
        confirmLabel={t('careEventDetail.deleteDialog.confirm')}
        cancelLabel={t('careEventDetail.deleteDialog.cancel')}
        onCancel={() => setAsksToDelete(false)}
        onConfirm={() => {
          setAsksToDelete(false);
          onDelete();
        }}
      />
    </Page>
  );
}

function HeaderActions({ view: { event } }: { view: CareEventView }) {
  const { t } = useAppTranslation('today');
  return (
    <View style={styles.actions}>
      <IconButton
        icon="sys-edit"
        accessibilityLabel={t('careEventDetail.editA11y')}
        onPress={() => openScreen({ pathname: '/care-event/new', params: { editId: event.id } })}
      />
      <IconButton
        icon="sys-add"
        accessibilityLabel={t('careEventDetail.newA11y')}
        onPress={() => openScreen({ pathname: '/care-event/new', params: { memberId: event.memberId } })}
      />
    </View>
  );
}

function Page({ actions, children }: { actions?: ReactNode; children: ReactNode }) {
  const { spacing } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader title={t('careEventDetail.title')} onBack={goBack} rightAction={actions} />
      <ScrollView
        contentContainerStyle={[
          styles.column,
          { gap: spacing.lg, padding: spacing.lg, paddingBottom: SPACE_BELOW },
        ]}
      >
        {children}
      </ScrollView>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', maxWidth: 640, alignSelf: 'center' },
  actions: { flexDirection: 'row' },
});
