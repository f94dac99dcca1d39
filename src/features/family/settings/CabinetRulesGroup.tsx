/*
 * Draws the family settings for course privacy, cabinet editing, low stock and automatic shopping.
 * The present values come from the settings in the view, and a choice goes to changeSettings as an
 * object with just the one changed field. Nothing is kept here in between, so a row shows a new
 * value once the view brings it. The four choices leave their locking and opening to ChoiceRow,
 * while the toggle at the end is locked here.
 */
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsGroup, SettingsToggleRow } from '@/design';
import { ChoiceRow } from './ChoiceRow';
import { changeSettings } from './changeSettings';
import type { FamilySettingsView } from './useFamilySettings';

/**
 * A count is both the stored value and the number in its label. A stored threshold outside this
 * list matches none of the options, so keep values here that families may already have chosen.
 */
const LOW_STOCK_DAYS = [3, 5, 7, 14];
/**
 * Whole percentages, stored as they stand: 15 is saved as 15 and not as 0.15.
 */
const LOW_STOCK_PERCENT = [15, 20, 30];

/** Who sees new courses, who changes the cabinet, and when its stock is low. */
export function CabinetRulesGroup({ view }: { view: FamilySettingsView }) {
  const { t } = useAppTranslation('family');
  // Needed here for the toggle alone, because ChoiceRow reads the same flag from the view itself.
  const { isViewerOrganizer, settings } = view;
  // The names given to the choices must differ from those of other rows under the same view, since
  // they identify the row to it and also form the test IDs.
  return (
    <SettingsGroup title={t('settings.groups.cabinetAndRules')}>
      <ChoiceRow
        view={view}
        name="course-privacy"
        icon="sys-security"
        title={t('settings.coursePrivacy.title')}
        value={settings.defaultCoursePrivacy}
        options={[
          {
            value: 'SHARED',
            label: t('settings.coursePrivacy.sharedLabel'),
            hint: t('settings.coursePrivacy.sharedHint'),
          },
          {
            value: 'PRIVATE',
            label: t('settings.coursePrivacy.privateLabel'),
            hint: t('settings.coursePrivacy.privateHint'),
          },
        ]}
        onChoose={(defaultCoursePrivacy) => changeSettings({ defaultCoursePrivacy })}
      />
      <ChoiceRow
        view={view}
        name="cabinet-policy"
        icon="nav-medications"
        title={t('settings.cabinetPolicy.title')}
        value={settings.cabinetEditPolicy}
        options={[
          { value: 'ALL_ADULTS', label: t('settings.cabinetPolicy.allAdults') },
          { value: 'ORGANIZER_AND_HELPERS', label: t('settings.cabinetPolicy.orgAndHelpers') },
        ]}
        onChoose={(cabinetEditPolicy) => changeSettings({ cabinetEditPolicy })}
      />
      <ChoiceRow
        view={view}
        name="low-stock-days"
        icon="sched-course-end"
        title={t('settings.lowStockDays.title')}
        value={settings.lowStockDaysThreshold}
        options={LOW_STOCK_DAYS.map((count) => ({
          value: count,
          label: t('settings.daysShort', { count }),
        }))}
        onChoose={(lowStockDaysThreshold) => changeSettings({ lowStockDaysThreshold })}
      />
      <ChoiceRow
        view={view}
        name="low-stock-percent"
        icon="nav-statistics"
        title={t('settings.lowStockPercent.title')}
        value={settings.lowStockPercentThreshold}
        options={LOW_STOCK_PERCENT.map((percent) => ({ value: percent, label: `≤ ${percent}%` }))}
        onChoose={(lowStockPercentThreshold) => changeSettings({ lowStockPercentThreshold })}
      />
      <SettingsToggleRow
        isLast
        icon="sys-shopping"
        label={t('settings.autoShopping.label')}
        subtitle={t('settings.autoShopping.subtitle')}
        value={settings.autoAddLowStockToShopping}
        onValueChange={(autoAddLowStockToShopping) => changeSettings({ autoAddLowStockToShopping })}
        disabled={!isViewerOrganizer}
        testID="family-auto-shopping"
      />
    </SettingsGroup>
  );
}
