import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroup, SettingsRow } from '@/design';
import type { FamilyMember } from '@/domain/records/member';
import { calendar } from '@/platform/calendar';
import { openScreen } from '@/shell/navigation/openScreen';
import { useKalvioStore } from '@/store/useKalvioStore';
import { privacySummary } from './profileStates';

export function FamilyDataGroup({ member }: { member: FamilyMember | undefined }) {
  const { t } = useAppTranslation('profile');
  const spaceName = useKalvioStore((state) => state.snapshot.spaceName);
  const exportsToCalendar = useKalvioStore((state) => state.snapshot.calendarSettings.oneWayEnabled);
  return (
    <SettingsGroup title={t('main.familyAndDataGroup')}>
      <SettingsRow
        icon="fam-group"
        title={t('main.familySettings')}
        rightValue={spaceName}
        onPress={() => openScreen('/family/settings')}
      />
      <SettingsRow
        icon="sys-eye"
        title={t('main.privacyRow')}
        rightValue={t(privacySummary(member))}
        onPress={() => openScreen('/profile/privacy')}
      />
      <SettingsRow
        isLast
        icon="sys-calendar"
        title={t('main.calendarExport')}
        rightValue={
          calendar.isSupported ? t(exportsToCalendar ? 'main.stateOn' : 'main.stateOff') : undefined
        }
        rightValueTone={exportsToCalendar ? 'success' : 'muted'}
        onPress={() => openScreen('/calendar/integrations')}
      />
    </SettingsGroup>
  );
}
