/*
 * Draws the settings for caregivers, for the escalation of reminders and for nudges within the
 * family. Two stores of settings meet here: the escalation is read from and saved to the reminder
 * settings, while the nudge rows use the family settings and changeSettings. The nudge cooldown
 * and the quiet hours appear only while nudges are allowed. The caregivers come first, as cards
 * for the dependent members or as a way to add one.
 */
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsCollapsibleRow, SettingsGroup, SettingsRow, SettingsToggleRow } from '@/design';
import { isDependentMember } from '@/domain/members/access';
import { startSaving } from '@/shell/saving/startSaving';
import { useKalvioStore } from '@/store/useKalvioStore';
import { openNewMember } from '../openNewMember';
import { CaregiverCard } from './CaregiverCard';
import { ChoiceRow } from './ChoiceRow';
import { listCaregiverCandidates } from './caregivers';
import { changeSettings } from './changeSettings';
import type { FamilySettingsView } from './useFamilySettings';

/**
 * Shared by the escalation and the nudge cooldown. Both put a 0 before these, which stands for no
 * escalation in one and for no limit in the other.
 */
const MINUTES = [15, 30, 60];

/** Who cares for whom, and how the family reminds one another. */
export function CareGroup({ view }: { view: FamilySettingsView }) {
  const { t } = useAppTranslation('family');
  // May be absent, which is why the row below falls back to 0, the value of its "off" option.
  // Without that it would show no choice.
  const escalationMinutes = useKalvioStore(
    ({ snapshot }) => snapshot.reminderSettings.caregiverEscalationMinutes,
  );
  const { isViewerOrganizer, settings } = view;
  const minuteOptions = MINUTES.map((count) => ({
    value: count,
    label: t('settings.minutesShort', { count }),
  }));
  // Does not go through changeSettings, because this value belongs to the reminder settings. The
  // update holds only the one field.
  const chooseEscalation = (caregiverEscalationMinutes: number) =>
    startSaving(() => useKalvioStore.getState().updateReminderSettings({ caregiverEscalationMinutes }));
  // The last row of the group changes with the nudges: when they are off it is their own toggle,
  // otherwise the one for quiet hours. A row added at the end has to take over isLast in both
  // cases.
  return (
    <SettingsGroup title={t('settings.groups.caregivingAndAlerts')}>
      <Caregivers view={view} />
      <ChoiceRow
        view={view}
        name="escalation"
        icon="status-attention"
        title={t('settings.escalation.title')}
        subtitle={t('settings.escalation.subtitle')}
        // Absent in families from before there was an escalation.
        value={escalationMinutes ?? 0}
        options={[{ value: 0, label: t('settings.escalation.off') }, ...minuteOptions]}
        onChoose={chooseEscalation}
      />
      <SettingsToggleRow
        icon="nav-notifications"
        label={t('settings.nudges.allowLabel')}
        subtitle={t('settings.nudges.allowSubtitle')}
        value={settings.allowFamilyNudges}
        onValueChange={(allowFamilyNudges) => changeSettings({ allowFamilyNudges })}
        disabled={!isViewerOrganizer}
        isLast={!settings.allowFamilyNudges}
        testID="family-nudges"
      />
      {settings.allowFamilyNudges && (
        <>
          <ChoiceRow
            view={view}
            name="nudge-cooldown"
            icon="sched-interval"
            title={t('settings.nudgeCooldown.title')}
            value={settings.nudgeCooldownMinutes}
            options={[{ value: 0, label: t('settings.nudgeCooldown.noLimit') }, ...minuteOptions]}
            onChoose={(nudgeCooldownMinutes) => changeSettings({ nudgeCooldownMinutes })}
          />
          <SettingsToggleRow
            isLast
            icon="sys-moon"
            label={t('settings.nudges.quietHoursLabel')}
            value={settings.nudgeRespectQuietHours}
            onValueChange={(nudgeRespectQuietHours) => changeSettings({ nudgeRespectQuietHours })}
            disabled={!isViewerOrganizer}
            testID="family-nudge-quiet-hours"
          />
        </>
      )}
    </SettingsGroup>
  );
}

/**
 * Shows one of three things: a collapsible row with a card for each dependent member, a row that
 * leads to adding a member, or nothing.
 */
function Caregivers({ view }: { view: FamilySettingsView }) {
  const { t } = useAppTranslation('family');
  const { activeMembers, isViewerOrganizer, viewer } = view;
  const dependentMembers = activeMembers.filter(isDependentMember);
  if (dependentMembers.length > 0) {
    // Worked out once for all cards. Whether a candidate cares for a given dependent is decided in
    // the card.
    const caregiverCandidates = listCaregiverCandidates(activeMembers);
    return (
      <SettingsCollapsibleRow
        {...view.rowOf('caregivers')}
        icon="fam-child"
        title={t('settings.caregivers.title')}
        valueLabel={String(dependentMembers.length)}
        testID="family-caregivers"
      >
        {dependentMembers.map((dependent) => (
          <CaregiverCard
            key={dependent.id}
            dependent={dependent}
            candidates={caregiverCandidates}
            canChange={isViewerOrganizer}
          />
        ))}
      </SettingsCollapsibleRow>
    );
  }
  // Reached only without dependents. Organizers and helpers are offered to add one, and other
  // viewers, or an unknown viewer, get no row.
  if (!isViewerOrganizer && viewer?.role !== 'HELPER') return null;
  return (
    <SettingsRow
      icon="fam-add-member"
      title={t('settings.caregivers.addDependentTitle')}
      subtitle={t('settings.caregivers.addDependentSubtitle')}
      onPress={openNewMember}
    />
  );
}
