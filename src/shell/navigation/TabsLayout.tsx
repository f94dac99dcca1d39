import { router, Stack, usePathname } from 'expo-router';
import { AdaptiveAppShell } from './AdaptiveAppShell';
import { activeDestination, DESTINATIONS, type DestinationKey } from './destinations';

function open(key: DestinationKey) {
  const destination = DESTINATIONS.find((one) => one.key === key);
  if (!destination) return;
  if (destination.isTab) router.replace(destination.route);
  else router.push(destination.route);
}

export function TabsLayout() {
  return (
    <AdaptiveAppShell activeTab={activeDestination(usePathname())} onSelectTab={open}>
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
