import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it } from 'vitest';
import { syncI18nLocale, tCore } from '@/core/texts';
import type { ClinicalAlert } from '@/domain/safety/alerts';
import { ClinicalSafetyCard } from './ClinicalSafetyCard';

beforeEach(() => void syncI18nLocale('en'));

function alertOf(severity: ClinicalAlert['severity'], id: string = severity): ClinicalAlert {
  return {
    id,
    kind: 'INTERACTION',
    severity,
    memberId: 'm1',
    memberName: 'Anna',
    involvedCourseIds: [],
    involvedCourseNames: [],
    involvedCabinetIds: [],
    get titleRu() {
      return tCore('clinical.fallbackMedicine', { ns: 'safety' });
    },
    messageRu: 'Keep two hours apart.',
    adviceRu: 'ask your doctor',
    substanceLabelsRu: [],
  };
}

it.each<[ClinicalAlert['severity'][], string, string]>([
  [['info', 'info'], 'Intake spacing recommendation (2)', 'sys-security'],
  [['moderate', 'info'], 'Review compatibility (2)', 'sys-security'],
  [['info', 'high', 'moderate'], 'INN & compatibility check: 3', 'status-overdue'],
])('%j is headed by the worst of them', (severities, header, icon) => {
  render(<ClinicalSafetyCard alerts={severities.map((severity, index) => alertOf(severity, `${index}`))} />);
  expect(screen.getByText(header)).toBeTruthy();
  expect(screen.getByTestId(`kalvio-icon-${icon}`)).toBeTruthy();
});

it('opens and closes when its header is pressed, and follows the language while open', () => {
  render(
    <ClinicalSafetyCard alerts={[alertOf('info')]} collapsible defaultExpanded={false} showMemberName />,
  );
  expect(screen.queryByTestId('clinical-alert-interaction')).toBeNull();
  expect(screen.queryByText(/does not replace a doctor/)).toBeNull();
  fireEvent.click(screen.getByRole('button', { expanded: false }));
  expect(screen.getByText('Hide')).toBeTruthy();
  expect(screen.getByTestId('clinical-alert-interaction').textContent).toBe(
    'InteractionSpacingAnnaMedicationKeep two hours apart.Advice: ask your doctor',
  );
  expect(screen.getByText(/does not replace a doctor/)).toBeTruthy();

  const russian = tCore('clinical.fallbackMedicine', { ns: 'safety', lng: 'ru' });
  act(() => void syncI18nLocale('ru'));
  expect(screen.getByText(russian)).toBeTruthy();
});

it('draws nothing without alerts', () => {
  const { container } = render(<ClinicalSafetyCard alerts={[]} title="Review" />);
  expect(container.firstChild).toBeNull();
});
