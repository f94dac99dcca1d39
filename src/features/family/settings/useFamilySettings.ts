import { useOpenRow } from '@/components/settings/useOpenRow';
import { resolveFamilySettings } from '@/domain/records/settings';
import { useKalvioStore } from '@/store/useKalvioStore';
import { useViewer } from '@/store/useViewer';
import { useFamilyOverview } from '../group/useFamilyOverview';

/** What all groups of the family's settings share. */
export function useFamilySettings() {
  const members = useKalvioStore((state) => state.snapshot.members);
  const spaceName = useKalvioStore((state) => state.snapshot.spaceName);
  const familySettings = useKalvioStore((state) => state.snapshot.familySettings);
  const userId = useKalvioStore((state) => state.session?.userId);
  const { viewer } = useViewer();
  const { cloudOverview, loadFamilyOverview, hold } = useFamilyOverview();
  const ownerUserId = cloudOverview?.group.ownerUserId;
  return {
    activeMembers: members.filter((member) => !member.isArchived),
    archivedMembers: members.filter((member) => member.isArchived),
    spaceName,
    settings: resolveFamilySettings(familySettings),
    viewer,
    /** The server's word counts before the member's role here. */
    isViewerOrganizer: ownerUserId && userId ? ownerUserId === userId : viewer?.role === 'ORGANIZER',
    cloudOverview,
    loadCloudOverview: loadFamilyOverview,
    holdCloudOverview: hold,
    /** The others who have an account. */
    connectedMembers: cloudOverview?.members.filter((member) => member.userId !== userId) ?? [],
    ...useOpenRow(),
  };
}

export type FamilySettingsView = ReturnType<typeof useFamilySettings>;
