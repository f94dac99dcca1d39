import { render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { beforeEach, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aSlot, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { CourseAdvancedEditScreen } from './CourseAdvancedEditScreen';
import { CourseDetailScreen } from './CourseDetailScreen';
import { IntakeDetailScreen } from './IntakeDetailScreen';

/* Whatever a broken backup has left in a course, its pages open: only there can it be mended or deleted. */

const route = vi.hoisted(() => ({ id: '' }));
vi.mock('expo-router', () => ({
  router: {},
  useLocalSearchParams: () => route,
  useNavigation: () => ({ isFocused: () => true }),
}));
beforeEach(() => void syncI18nLocale('en'));

const daily = { kind: 'DAILY', daysOfWeek: [1], times: ['08:00'] };
const metrics = {
  frame: { x: 0, y: 0, width: 412, height: 900 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

it.each<[string, object]>([
  ['no schedule', { schedule: undefined }],
  ['a schedule that is a text', { schedule: 'DAILY' }],
  ['stages that are no list', { schedule: { ...daily, titrationSteps: {} } }],
  ['a condition that is no text', { schedule: { kind: 'PRN', conditionNote: {} } }],
  ['a name in several languages', { name: { en: 'Paracetamol' } }],
])('a course with %s', (_damage, fields) => {
  const course = { ...aCourse(), ...fields };
  const slot = aSlot();
  useKalvioStore.setState({ snapshot: aSnapshot({ medications: [course], intakeSlots: [slot] }) });
  for (const Page of [CourseDetailScreen, CourseAdvancedEditScreen, IntakeDetailScreen]) {
    route.id = Page === IntakeDetailScreen ? slot.id : course.id;
    const { unmount } = render(
      <SafeAreaProvider initialMetrics={metrics}>
        <Page />
      </SafeAreaProvider>,
    );
    expect(screen.getAllByRole('heading', { level: 1 })).toHaveLength(1);
    unmount();
  }
});
