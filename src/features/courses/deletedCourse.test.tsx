import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { calendar } from '@/platform/calendar';
import { useKalvioStore } from '@/store/useKalvioStore';
import { aCourse, aSnapshot } from '../../../tests/fixtures/smallFamily';
import { CourseDetailScreen } from './CourseDetailScreen';

vi.mock('expo-router', () => ({
  router: { canGoBack: () => true, back: () => {} },
  useLocalSearchParams: () => ({ id: 'course_paracetamol' }),
  useNavigation: () => ({ isFocused: () => true }),
}));

it("takes a deleted medicine's intakes from the device's calendar, and no others", async () => {
  syncI18nLocale('en');
  const id = await calendar.createCalendar({ name: 'Kalvio', color: '', sourceName: '', ownerAccount: '' });
  const startMs = Date.now() + 60_000;
  for (const title of ['course_paracetamol', 'other']) {
    const notes = `[kalvio-ref:slot:slot_${title}_2099-03-10_0800]`;
    await calendar.createEvent(id, { title, notes, startMs, endMs: startMs, alarmOffsets: [] });
  }
  const other = aCourse({ id: 'other' });
  useKalvioStore.setState({
    snapshot: aSnapshot({ medications: [aCourse(), other] }),
    deleteCourse: async () => useKalvioStore.setState({ snapshot: aSnapshot({ medications: [other] }) }),
  });
  const insets = { top: 0, right: 0, bottom: 0, left: 0 };
  const frame = { x: 0, y: 0, width: 412, height: 900 };
  render(
    <SafeAreaProvider initialMetrics={{ frame, insets }}>
      <CourseDetailScreen />
    </SafeAreaProvider>,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Delete course' }));
  await act(async () => fireEvent.click(screen.getAllByRole('button', { name: 'Delete course' }).at(-1)!));
  await vi.waitFor(async () =>
    expect(await calendar.listEvents(id, 0, Number.MAX_VALUE)).toMatchObject([{ title: 'other' }]),
  );
});
