import { ScrollView } from 'react-native';
import type { SidewaysRowProps } from './SidewaysRow';

/** With its scroll bar, without which a mouse does not reach what lies further on. For a finger, browsers hide it. */
export function SidewaysRow(props: SidewaysRowProps) {
  return <ScrollView horizontal {...props} />;
}
