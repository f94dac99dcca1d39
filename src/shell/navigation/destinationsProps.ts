/*
 * Shared contract of bar and rail: the parent owns the selection, items report presses.
 */
import type { Destination, DestinationKey } from './destinations';

export interface DestinationsProps {
  activeTab: DestinationKey;
  onSelectTab: (key: DestinationKey) => void;
}

export interface DestinationItemProps {
  destination: Destination;
  selected: boolean;
  onPress: () => void;
}
