import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { todayIso } from '@/core/dates';
import { calendar } from '@/platform/calendar';
import { safeGoBack } from '@/platform/navigation';
import { refuseFigure } from '@/shell/saving/refuseFigure';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import {
  type CareEventForm,
  careEventPeople,
  openCareEventForm,
  repeatFault,
  withPresentPeople,
} from './careEventForm';
import { createCareEventSaver } from './saveCareEvent';

const { getState } = useKalvioStore;

export interface CareEventParams {
  /** Whom a new event is for. */
  memberId?: string;
  editId?: string;
}

/** The form while its screen is open. What it holds is kept only when it is saved. */
export function useCareEventForm({ memberId, editId }: CareEventParams) {
  const members = useKalvioStore((state) => state.snapshot.members);
  const edited = useKalvioStore(({ snapshot }) => snapshot.careEvents.find(({ id }) => id === editId));
  const people = careEventPeople(members);
  const { viewer } = useViewer();
  const start = { edited, memberId, viewerId: viewer?.id };

  const [typed, setTyped] = useState(() =>
    openCareEventForm(
      start,
      people,
      todayIso(),
      calendar.isSupported && getState().snapshot.calendarSettings.oneWayEnabled,
    ),
  );
  const form = withPresentPeople(typed, start, people);
  const [isChanged, setIsChanged] = useState(false);
  const [asksToLeave, setAsksToLeave] = useState(false);
  const [saver] = useState(() => createCareEventSaver(getState));
  const { running, run } = useSingleFlight<'save'>();
  const navigation = useNavigation();

  const leave = () => {
    setAsksToLeave(false);
    // The user may have gone on already.
    if (navigation.isFocused()) safeGoBack(router, '/(tabs)/family');
  };

  return {
    people,
    form,
    isEditing: edited !== undefined,
    change(next: CareEventForm) {
      setTyped(next);
      setIsChanged(true);
    },
    isSaving: running !== null,
    save() {
      const fault = repeatFault(form);
      if (fault) return refuseFigure(fault);
      startSaving(() =>
        run('save', async () => {
          await saver(form, editId);
          // Also after a refusal: whoever may not do it cannot mend that here.
          leave();
        }),
      );
    },
    close: () => (isChanged ? setAsksToLeave(true) : leave()),
    asksToLeave,
    stay: () => setAsksToLeave(false),
    leave,
  };
}
