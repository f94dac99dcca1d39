import type { Href } from 'expo-router';

export type DestinationKey = 'today' | 'cabinet' | 'family' | 'history' | 'calendar' | 'profile';

export interface Destination {
  key: DestinationKey;
  icon: string;
  route: Href;
  /** Tabs replace one another, and a phone's bar has room only for them. The others lie above all tabs. */
  isTab: boolean;
}

export const DESTINATIONS: readonly Destination[] = [
  { key: 'today', icon: 'nav-home', route: '/(tabs)/today', isTab: true },
  { key: 'cabinet', icon: 'nav-medications', route: '/(tabs)/cabinet', isTab: true },
  { key: 'family', icon: 'nav-family', route: '/(tabs)/family', isTab: true },
  { key: 'history', icon: 'nav-history', route: '/history', isTab: false },
  { key: 'calendar', icon: 'sys-calendar', route: '/calendar/integrations', isTab: false },
  { key: 'profile', icon: 'nav-profile', route: '/(tabs)/profile', isTab: true },
];

const MARKED_BY_PATH: readonly DestinationKey[] = ['cabinet', 'family', 'profile', 'history', 'calendar'];

/** Also screens above the tabs mark theirs, so that it is right when the user comes back to it. */
export function activeDestination(pathname: string): DestinationKey {
  return MARKED_BY_PATH.find((key) => pathname.includes(`/${key}`)) ?? 'today';
}
