import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { KalvioIcon } from '@/design/icons/KalvioIcon';

/** An icon beside a text that says the same: a screen reader passes over it. */
export function DecorativeIcon(props: ComponentProps<typeof KalvioIcon>) {
  return (
    <View aria-hidden style={{ flexShrink: 0 }}>
      <KalvioIcon {...props} />
    </View>
  );
}
