/*
 * Renders the family's screens with records that lack most of their fields and checks that each
 * still shows text without a stray undefined or NaN. Before each test the store gets a fresh
 * snapshot made from the bare records and one fixture member. A test then sets the route's
 * parameters, which the mocked router hands to the screen, and must do so before it renders.
 */
import { render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { todayIso } from '@/core/dates';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import type { AppSnapshot } from '@/domain/records/snapshot';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aMember, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { CareEventDetailScreen } from './CareEventDetailScreen';
import { FamilyScreen } from './FamilyScreen';
import { FamilySettingsScreen } from './FamilySettingsScreen';
import { MemberDetailScreen } from './MemberDetailScreen';
import { NewCareEventScreen } from './NewCareEventScreen';
import { PetDetailScreen } from './PetDetailScreen';
import { PetWeightChartScreen } from './PetWeightChartScreen';

/* Records of other versions may lack almost anything. The family must open all the same. */

const route = vi.hoisted(() => ({ params: {} }));
// Vitest moves this call above the imports, so the object it reads is made with vi.hoisted, which
// is moved up as well.
vi.mock('expo-router', () => ({
  router: {},
  useFocusEffect: () => {},
  useIsFocused: () => false,
  useLocalSearchParams: () => route.params,
  useNavigation: () => ({ isFocused: () => true }),
}));

/**
 * The gaps are chosen to hurt: a text where a list of allergies might be expected, an unknown
 * visibility, a null target beside a real one, a weigh-in without a weight and a care event
 * without type, title or date.
 */
const bare = {
  members: [
    {
      id: 'boris',
      name: 'Boris',
      hasOwnDevice: true,
      intakeVisibility: 'OF_A_NEWER_VERSION',
      allergies: 'none',
    },
    {
      id: 'rex',
      name: 'Rex',
      role: 'PET_NO_DEVICE',
      petMeta: { targetWeightMinKg: null, targetWeightMaxKg: 5 },
    },
  ],
  medications: [
    { id: 'c1', memberId: 'boris' },
    { id: 'c2', memberId: 'rex', schedule: { kind: 'DAILY' } },
  ],
  intakeSlots: [{ id: 's1', medicationId: 'c1', memberId: 'boris', dateIso: todayIso() }],
  careEvents: [{ id: 'e1', memberId: 'rex', status: 'SCHEDULED' }],
  weightRecords: [{ id: 'w1', memberId: 'rex' }],
};

beforeEach(() => {
  syncI18nLocale('en');
  // The copy through JSON keeps a test from changing the shared records for the next, and the cast
  // lets them pass as a full snapshot.
  const { members, ...records } = JSON.parse(JSON.stringify(bare)) as AppSnapshot;
  const family = aSnapshot({ ...records, members: [aMember({ name: 'Anna' }), ...members] });
  useKalvioStore.setState({ authMode: 'local-only', snapshot: family });
});

it.each<[string, () => ReactNode, object]>([
  ['the family', FamilyScreen, {}],
  ['its settings', FamilySettingsScreen, {}],
  ['a member', MemberDetailScreen, { id: 'boris' }],
  ['a pet', PetDetailScreen, { id: 'rex' }],
  ['its weight', PetWeightChartScreen, { id: 'rex' }],
  ['a care event', CareEventDetailScreen, { id: 'e1' }],
  ['its form', NewCareEventScreen, { editId: 'e1' }],
])('%s is shown', (_, Screen, params) => {
  route.params = params;
  const { container } = render(
    <PhoneWindow>
      <Screen />
    </PhoneWindow>,
  );
  // Only the names of values may be unknown.
  const text = container.textContent.replace(/labels\.\w+\.undefined/g, '');
  // Three failures in one pattern: a page with no text at all, a printed undefined and a printed
  // NaN.
  expect(text).not.toMatch(/^$|undefined|NaN/);
});

it('a pet that is gone gets no weight any more', () => {
  route.params = { id: 'gone' };
  const { container } = render(
    <PhoneWindow>
      <PetWeightChartScreen />
    </PhoneWindow>,
  );
  expect(container.querySelectorAll('input')).toHaveLength(0);
  expect(container.textContent).toContain('Pet not found');
});
