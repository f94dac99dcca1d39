import { useState } from 'react';
import { useSingleFlight } from '@/components/presses/useSingleFlight';
import { tCore } from '@/core/texts';
import { startSaving } from '@/shell/saving/startSaving';
import { settled } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { inviteToFamily } from '../group/familyInvite';
import { groupServices } from '../group/groupServices';
import { type TransferOutcome, type TransferTarget, transferOrganizer } from '../group/transferOrganizer';
import { leaveFamily, type Removal, removeMember, renameFamily, revokeInvite } from './groupActions';
import type { FamilySettingsView } from './useFamilySettings';

/** What the settings do with the family group. The last thing that went wrong stands in `error`. */
export function useGroupActions({ loadCloudOverview, holdCloudOverview, closeRow }: FamilySettingsView) {
  const [error, setError] = useState<string | null>(null);
  // Each has its own: none of them keeps the others waiting.
  const renaming = useSingleFlight<'rename'>();
  const inviting = useSingleFlight<'invite'>();
  const leaving = useSingleFlight<'leave'>();
  const services = { ...groupServices, reload: loadCloudOverview };

  const attempt = async (task: () => Promise<string | null>) => {
    setError(null);
    const failure = await task();
    if (failure) setError(failure);
  };

  return {
    error,
    isRenaming: renaming.running !== null,
    isInviting: inviting.running !== null,
    isLeaving: leaving.running !== null,
    handleSaveSpaceName: (name: string) =>
      startSaving(() =>
        renaming.run('rename', () => attempt(() => renameFamily(name, services)).finally(closeRow)),
      ),
    handleCreateInvite: () =>
      startSaving(() =>
        inviting.run('invite', () =>
          attempt(() =>
            inviteToFamily(groupServices, {
              reload: loadCloudOverview,
              messageOf: ({ inviteUrl: url, token }) => {
                const { spaceName } = useKalvioStore.getState().snapshot;
                return tCore('invites.shareMessageNamedDays', { ns: 'family', spaceName, url, token });
              },
            }),
          ),
        ),
      ),
    handleConfirmRevokeInvite: (token: string) =>
      startSaving(() => attempt(() => revokeInvite(token, services))),
    handleConfirmRemoveMember: (removal: Removal) =>
      startSaving(() => attempt(() => removeMember(removal, services))),
    handleConfirmLeaveFamily: () =>
      startSaving(() => leaving.run('leave', () => attempt(() => leaveFamily(services)))),
    async handleTransferOrganizer(target: TransferTarget): Promise<TransferOutcome> {
      setError(null);
      const outcome = await transferOrganizer(groupServices, target);
      if (outcome.ok) {
        const { reconcileCloudFamilyMembers, showToast } = useKalvioStore.getState();
        holdCloudOverview(outcome.overview);
        await settled(() => reconcileCloudFamilyMembers(outcome.overview));
        showToast(tCore('transfer.transferredToast', { ns: 'family' }));
      } else if (outcome.error) setError(outcome.error);
      return outcome;
    },
  };
}
