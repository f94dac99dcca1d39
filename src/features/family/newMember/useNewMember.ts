import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { logger } from '@/core/logger';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { FIGURE_RULES, optionalFigureFault } from '@/domain/intakes/typedFigures';
import { safeGoBack } from '@/platform/navigation';
import { refuseFigure } from '@/shell/saving/refuseFigure';
import { useKalvioStore } from '@/store/useKalvioStore';
import { targetWeightFault } from '../pet/petEdit';
import { inviteNewMember } from './inviteNewMember';
import { emptyForm, type NewMemberForm, type ProfileType, withProfileType } from './newMemberForm';
import { createMemberSaver } from './saveNewMember';

const { getState } = useKalvioStore;

/** The form while its screen is open, and what its button does. Nothing is kept before that is pressed. */
export function useNewMember(preset: string | undefined) {
  const [form, setForm] = useState(() => emptyForm(preset));
  const [saver] = useState(() => createMemberSaver(getState));
  const [nameError, setNameError] = useState<TextKey<'family'> | null>(null);
  const [hasFailed, setHasFailed] = useState(false);
  const { running, run } = useSingleFlight<'save'>();
  const navigation = useNavigation();

  async function create() {
    const memberId = await saver(form);
    if (!memberId) return;
    if (form.type === 'adult' && form.invites) await inviteNewMember(memberId, form.role, { getState });
    getState().showToast(tCore('newMember.createdToast', { ns: 'family' }));
    // The user may have left while the invitation was on its way.
    if (navigation.isFocused()) safeGoBack(router, '/(tabs)/family');
  }

  /** False when the name is still to be filled in. */
  function save(): boolean {
    const isNamed = form.name.trim() !== '';
    const missing = form.type === 'pet' ? 'enterPetName' : 'enterMemberName';
    setNameError(isNamed ? null : `newMember.errors.${missing}`);
    setHasFailed(false);
    if (!isNamed) return false;
    const fault =
      form.type === 'pet' &&
      (optionalFigureFault(form.firstWeight, FIGURE_RULES.weight) ?? targetWeightFault(form));
    if (fault) refuseFigure(fault);
    else
      run('save', create).catch((error: unknown) => {
        logger.warn('Family', String(error));
        setHasFailed(true);
      });
    return true;
  }

  return {
    form,
    change: (changed: Partial<NewMemberForm>) => setForm((present) => ({ ...present, ...changed })),
    chooseType(type: ProfileType) {
      setForm((present) => withProfileType(present, type));
      setNameError(null);
    },
    nameError,
    hasFailed,
    isSaving: running !== null,
    save,
  };
}
