import { router, Stack, usePathname } from 'expo-router';
import { AdaptiveAppShell } from './AdaptiveAppShell';
import { activeDestination, DESTINATIONS, type DestinationKey } from './destinations';

export function TabsLayout() {
  const activeTab = activeDestination(usePathname());

  function open(key: DestinationKey) {
    const destination = DESTINATIONS.find((one) => one.key === key);
    if (!destination) return;
    const { route, isTab } = destination;
    if (!isTab) router.push(route);
    else if (key === activeTab) router.replace(route);
    // Replaces the open tab too, but goes back to Today where that lies beneath it: there must not be two.
    else router.dismissTo(route);
  }

  return (
    <AdaptiveAppShell activeTab={activeTab} onSelectTab={open}>
      <Stack
        screenOptions={{
          headerShown: false,
          animation: 'none',
          contentStyle: { backgroundColor: 'transparent' },
        }}
      />
    </AdaptiveAppShell>
  );
}
