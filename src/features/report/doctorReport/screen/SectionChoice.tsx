import { useState } from 'react';
import { View } from 'react-native';
import type { TextKey } from '@/core/textKeys';
import { useAppTranslation } from '@/core/useAppTranslation';
import { Card, Checkbox, SettingsCollapsibleRow } from '@/design';
import type { ReportSections } from '../reportModel';
import type { DoctorReport } from './useDoctorReport';

const CHOICES: readonly { name: keyof ReportSections; label: TextKey<'report'> }[] = [
  { name: 'includeActualTime', label: 'doctor.screen.optActualTime' },
  { name: 'includeSkipReasons', label: 'doctor.screen.optSkipReasons' },
  { name: 'includeTitration', label: 'doctor.screen.optTitration' },
  { name: 'includeCareAndWeight', label: 'doctor.screen.optCareAndWeight' },
  { name: 'includeClinicalSafety', label: 'doctor.screen.optClinicalSafety' },
];

export function SectionChoice({ view }: { view: DoctorReport }) {
  const { t } = useAppTranslation('report');
  return (
    <View>
      {CHOICES.map(({ name, label }) => (
        <Checkbox
          key={name}
          label={t(label)}
          checked={view.sections[name]}
          onToggle={() => view.toggleSection(name)}
        />
      ))}
    </View>
  );
}

/** The same choice for a phone, where it would push the report off the screen. */
export function FoldedSectionChoice({ view }: { view: DoctorReport }) {
  const { t } = useAppTranslation('report');
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Card tone="low" padded={false}>
      <SettingsCollapsibleRow
        isLast
        icon="sys-report"
        title={t('doctor.screen.configureSections')}
        valueLabel={t(isOpen ? 'doctor.screen.hide' : 'doctor.screen.edit')}
        expanded={isOpen}
        onToggle={() => setIsOpen(!isOpen)}
        testID="report-options-toggle"
      >
        <SectionChoice view={view} />
      </SettingsCollapsibleRow>
    </Card>
  );
}
