import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { useAppTranslation } from '@/core/useAppTranslation';
import { BottomSheet, Button, TextInputField } from '@/design';
import { deriveMemberInitials } from '@/domain/members/memberIdentity';
import type { FamilyMember } from '@/domain/records/member';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';

const LONGEST_NAME = 60;

interface NameSheetProps {
  member: FamilyMember;
  visible: boolean;
  onClose: () => void;
}

export function NameSheet({ visible, ...sheet }: NameSheetProps) {
  const { t } = useAppTranslation('family');
  return (
    <BottomSheet visible={visible} title={t('memberDetail.nameSheet.title')} onClose={sheet.onClose}>
      <NameForm {...sheet} />
    </BottomSheet>
  );
}

/** It exists only while the sheet is open, and so begins with the present name each time. */
function NameForm({ member, onClose }: Omit<NameSheetProps, 'visible'>) {
  const { t } = useAppTranslation('family');
  const [text, setText] = useState(member.name);
  // The sheet hides toasts, so what is wrong stands at the field.
  const [error, setError] = useState<string | null>(null);
  const { running, run } = useSingleFlight<'save'>();

  async function save() {
    // By characters: a cut through an emoji would leave half of it.
    const name = [...text.trim()].slice(0, LONGEST_NAME).join('').trim();
    if (!name) {
      setError(t('newMember.errors.enterMemberNameShort'));
      return;
    }
    setError(null);
    const isSaved = await useKalvioStore
      .getState()
      .updateMember({ ...member, name, initials: deriveMemberInitials(name) });
    if (isSaved) onClose();
  }
  const handleSaveName = () => startSaving(() => run('save', save), setError);
  return (
    <>
      <TextInputField
        label={t('memberDetail.nameSheet.label')}
        placeholder={t('memberDetail.nameSheet.placeholder')}
        value={text}
        onChangeText={setText}
        error={error}
        autoCapitalize="words"
        autoComplete="off"
        onSubmitEditing={handleSaveName}
        testID="member-name"
      />
      <Button
        fullWidth
        icon="sys-confirm"
        label={t('memberDetail.nameSheet.saveBtn')}
        loading={running !== null}
        onPress={handleSaveName}
        testID="member-save-name"
      />
    </>
  );
}
