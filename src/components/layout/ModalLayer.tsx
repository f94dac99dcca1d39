import { Modal } from 'react-native';
import { useTheme } from '@/design/theme';
import { useJustChanged } from '../presses/useJustChanged';
import type { ModalLayerProps } from './modalLayerProps';

/** A transparent layer above everything else, on which a sheet or a dialog is drawn. */
export function ModalLayer({ visible, label, onRequestClose, coversStatusBar, children }: ModalLayerProps) {
  const { reduceMotion } = useTheme().theme;
  const justChanged = useJustChanged(String(visible));
  return (
    <Modal
      visible={visible}
      transparent
      statusBarTranslucent={coversStatusBar}
      navigationBarTranslucent={coversStatusBar}
      animationType={reduceMotion ? 'none' : 'fade'}
      onRequestClose={onRequestClose}
      aria-label={label}
      // The rest of the press that opened it chooses nothing in it. A screen reader presses without a touch, and may.
      // On a view of our own, which Android drops while it does nothing, all content would be attached anew after this.
      style={{ pointerEvents: justChanged ? 'none' : 'auto' }}
    >
      {children}
    </Modal>
  );
}
