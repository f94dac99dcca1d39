import type { Ref } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

export interface SidewaysRowProps extends ScrollViewProps {
  ref?: Ref<ScrollView>;
}

/** A row of choices that scrolls sideways when it is longer than its place. */
export function SidewaysRow(props: SidewaysRowProps) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      {...props}
    />
  );
}
