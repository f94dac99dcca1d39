import type { ReactNode } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { useJustChanged } from '../presses/useJustChanged';
import type { ModalLayerProps } from './modalLayerProps';

/** A transparent layer above everything else, on which a sheet or a dialog is drawn. */
export function ModalLayer({ visible, label, onRequestClose, coversStatusBar, children }: ModalLayerProps) {
  const { reduceMotion } = useTheme().theme;
  return (
    <Modal
      visible={visible}
      transparent
      statusBarTranslucent={coversStatusBar}
      navigationBarTranslucent={coversStatusBar}
      animationType={reduceMotion ? 'none' : 'fade'}
      onRequestClose={onRequestClose}
      aria-label={label}
    >
      <DeafAtFirst>{children}</DeafAtFirst>
    </Modal>
  );
}

/**
 * The rest of the press that opened the layer chooses nothing in it. `pressOnce` cannot tell: a window of its own may
 * count places from below the status bar.
 */
function DeafAtFirst({ children }: { children: ReactNode }) {
  const justOpened = useJustChanged('open');
  return <View style={[styles.whole, { pointerEvents: justOpened ? 'none' : 'auto' }]}>{children}</View>;
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
