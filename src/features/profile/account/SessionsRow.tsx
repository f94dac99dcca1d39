/*
 * Lists the sessions it is given and ends one of them, or all others at once. The list belongs to
 * the parent: after a success this row hands a new list to `onChange` and keeps no copy. Failures
 * go to the shared error and leave the list as it was. Every action shares one flight, so that no
 * two requests work on the same list at a time.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { formatFullDateLocalized, nowTimeHHmm, todayIso } from '@/core/dates';
import { useAppTranslation } from '@/core/useAppTranslation';
import { kalvioApi } from '@/data/server/kalvioApi';
import { Button, SettingsCollapsibleRow, useTheme } from '@/design';
import { inBackground } from '@/store/inBackground';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';
import { AccountRow } from './AccountRow';
import { signOutOthers } from './signOutOthers';
import type { AccountChanges } from './useAccountChanges';
import type { ServerSession } from './useAccountLists';

const store = useKalvioStore.getState;

interface SessionsRowProps {
  sessions: readonly ServerSession[];
  onChange: (sessions: ServerSession[]) => void;
  changes: AccountChanges;
}

/** Where the account is signed in, and how to end that. */
export function SessionsRow({ sessions, onChange, changes: { setError } }: SessionsRowProps) {
  const { colors, typography } = useTheme().theme;
  const { t, locale } = useAppTranslation('profile');
  const [expanded, setExpanded] = useState(false);
  // One at a time: when a row goes, the next one comes under the finger.
  const { running, run } = useSingleFlight<string>();

  // The session leaves the list only after the server has confirmed it, so a failed request keeps
  // the row and its button for another try.
  const revoke = async (id: string) => {
    const accessToken = accessTokenOf(store());
    if (!accessToken) return;
    const answer = await kalvioApi.revokeSession(accessToken, id);
    if (!answer.ok) {
      setError(answer.message);
      return;
    }
    // Filters the list of the render in which the button was pressed. This relies on the single
    // flight, since a second action in between would have its result overwritten here.
    onChange(sessions.filter((session) => session.id !== id));
    store().showToast(t('security.sessionRevokedToast'));
  };

  const revokeOthers = async () => {
    const answer = await signOutOthers();
    // No answer means that there is nothing to report, so neither an error nor a toast is shown.
    if (!answer) return;
    if (!answer.ok) {
      setError(answer.message);
      return;
    }
    // Read only now, because ending the other sessions can replace the access token. With the
    // token from before the call, the list would be asked for with one that no longer counts.
    const accessToken = accessTokenOf(store());
    const list = accessToken ? await kalvioApi.listSessions(accessToken) : null;
    // The sessions have ended even if the new list cannot be fetched, so the list becomes empty
    // rather than keep showing devices that were signed out.
    onChange(list?.ok ? (list.data.sessions ?? []) : []);
    const { revokedSessions: count } = answer.data;
    store().showToast(
      count > 0 ? t('security.revokedOtherSessions', { count }) : t('security.noOtherSessionsToast'),
    );
  };

  // Gives the date in the user's language followed by the time, both taken from the same moment.
  const signedInAt = (epochMs: number) => {
    const dateTime = `${formatFullDateLocalized(todayIso(epochMs), locale)}, ${nowTimeHHmm(epochMs)}`;
    return t('security.sessionSignInAt', { dateTime });
  };
  // The key `others` shares the flight with the session ids, so while it runs the rows' buttons
  // are disabled too, and the other way round.
  return (
    <SettingsCollapsibleRow
      icon="sys-sync"
      title={t('security.activeSessionsTitle')}
      valueLabel={String(sessions.length)}
      expanded={expanded}
      onToggle={() => setExpanded(!expanded)}
      testID="account-sessions"
    >
      {sessions.length === 0 && (
        <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>
          {t('security.sessionsEmpty')}
        </Text>
      )}
      {sessions.map(({ id, deviceName, createdAtEpochMs }) => (
        <AccountRow
          key={id}
          title={deviceName || t('security.defaultDeviceName')}
          subtitle={signedInAt(createdAtEpochMs)}
          action={
            <Button
              size="sm"
              variant="ghost"
              label={t('security.revokeSessionBtn')}
              loading={running === id}
              disabled={running !== null}
              onPress={() => inBackground(() => run(id, () => revoke(id)))}
            />
          }
        />
      ))}
      <Button
        size="sm"
        variant="outline"
        label={t('security.revokeOtherSessionsBtn')}
        loading={running === 'others'}
        disabled={running !== null}
        onPress={() => inBackground(() => run('others', revokeOthers))}
        testID="account-revoke-others"
      />
    </SettingsCollapsibleRow>
  );
}
