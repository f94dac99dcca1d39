/*
 * Lists the passkeys of the profile in the store, and lets the user add one on this device or
 * delete one after a question. Creating and deleting are done by `usePasskeys`, which also tells
 * whether this device supports passkeys. This component keeps only which passkey is to be deleted
 * and whether the question is open. A deletion takes the path from the row's button through
 * `askToDelete` and the dialog to `confirmDeletion`.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { formatFullDateLocalized, todayIso } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { MeProfile } from '@/data/server/types';
import { defaultPasskeyDeviceLabel } from '@/data/signIn/passkeys';
import { Button, ConfirmDialog, SettingsIconTile, TextInputField, useTheme } from '@/design';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AccountRow, RowPanel } from './AccountRow';
import type { AccountChanges } from './useAccountChanges';
import { usePasskeys } from './usePasskeys';

/**
 * Taken from the profile's own type, so the rows follow any change to the shape of the server's
 * answer.
 */
type Passkey = NonNullable<MeProfile['passkeys']>[number];

/**
 * Shown for a passkey whose label is empty, both in its row and in the question before it is
 * deleted.
 */
const UNNAMED = 'Passkey';

/** The account's passkeys, and the way to make one on this device. */
export function PasskeySection({ changes }: { changes: AccountChanges }) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  // The empty array is made outside the selector. Made inside, it would be a new object at each
  // check, and the store would take that for a change.
  const saved = useKalvioStore(({ me }) => me?.passkeys) ?? [];
  const passkeys = usePasskeys(changes);
  // Until the answer about support is there, neither the add button nor the reason for its absence
  // is drawn. Passkeys that are already saved are listed in either case and can be deleted even on
  // a device that cannot make one.
  const { support } = passkeys;
  const [marked, setMarked] = useState({ id: '', label: '' });
  // The dialog still names the passkey while it fades away.
  const [asksToDelete, setAsksToDelete] = useState(false);

  // Copies the id and the name instead of keeping the passkey, so the dialog's text does not
  // depend on the list, which may change while the dialog closes.
  const askToDelete = ({ id, label }: Passkey) => {
    setMarked({ id, label: label || UNNAMED });
    setAsksToDelete(true);
  };
  // Closes only the dialog and leaves `marked` as it is, because the request and the fading text
  // still need it.
  const confirmDeletion = () => {
    setAsksToDelete(false);
    passkeys.handleDeletePasskey(marked.id);
  };
  return (
    <AccountRow
      isLast
      leading={<SettingsIconTile icon="sys-passkey" tone={saved.length > 0 ? 'success' : 'neutral'} />}
      title={`Passkey · ${saved.length}`}
      subtitle={t('security.passkeySubtitle')}
      action={
        support?.supported && (
          <Button
            size="sm"
            variant="tonal"
            label={t(passkeys.isOpen ? 'security.hideBtn' : 'security.addBtn')}
            onPress={passkeys.toggle}
            testID="account-add-passkey"
          />
        )
      }
    >
      {support && !support.supported && (
        <RowPanel>
          <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
            {support.reason || t('security.passkeyUnsupportedFallback')}
          </Text>
        </RowPanel>
      )}
      {passkeys.isOpen && support?.supported && (
        <RowPanel>
          <TextInputField
            label={t('security.passkeyNameLabel')}
            placeholder={defaultPasskeyDeviceLabel()}
            value={passkeys.label}
            onChangeText={passkeys.setLabel}
            onSubmitEditing={passkeys.handleAddPasskey}
            testID="account-passkey-name"
          />
          <Button
            fullWidth
            icon="sys-passkey"
            label={t('security.passkeyCreateBtn')}
            loading={passkeys.isBusy}
            onPress={passkeys.handleAddPasskey}
          />
        </RowPanel>
      )}
      {saved.map((passkey) => (
        <PasskeyRow key={passkey.id} passkey={passkey} onDelete={() => askToDelete(passkey)} />
      ))}
      <ConfirmDialog
        danger
        visible={asksToDelete}
        title={t('security.deletePasskeyTitle')}
        message={t('security.deletePasskeyMessage', { label: marked.label })}
        confirmLabel={t('security.deletePasskeyConfirm')}
        onConfirm={confirmDeletion}
        onCancel={() => setAsksToDelete(false)}
      />
    </AccountRow>
  );
}

function PasskeyRow({ passkey, onDelete }: { passkey: Passkey; onDelete: () => void }) {
  const { colors } = useTheme().theme;
  const { t, locale } = useAppTranslation('profile');
  const { label, createdAtEpochMs, lastUsedEpochMs } = passkey;
  // `todayIso` gets the passkey's own moment here, so the result is the date of that moment and
  // not of today. A last use of 0 counts as none, and the row then tells only when the passkey was
  // made.
  const dateOf = (epochMs: number) => formatFullDateLocalized(todayIso(epochMs), locale);
  const created = dateOf(createdAtEpochMs);
  return (
    <AccountRow
      isLast
      leading={<DecorativeIcon name="sys-passkey" size={24} color={colors.onSurfaceVariant} />}
      title={label || UNNAMED}
      subtitle={
        lastUsedEpochMs
          ? t('security.passkeyMetaWithLastUsed', { created, lastUsed: dateOf(lastUsedEpochMs) })
          : t('security.passkeyMetaCreated', { created })
      }
      action={<Button size="sm" variant="danger" label={t('security.deleteBtn')} onPress={onDelete} />}
    />
  );
}
