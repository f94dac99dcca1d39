import { Modal } from 'react-native';
import { useTheme } from '@/design/theme';
import { useJustChanged } from '../presses/useJustChanged';
import type { ModalLayerProps } from './modalLayerProps';

/** A transparent layer above everything else, on which a sheet or a dialog is drawn. */
export function ModalLayer({ visible, ...layer }: ModalLayerProps) {
  return visible && <OpenLayer {...layer} />;
}

function OpenLayer({ label, onRequestClose, coversStatusBar, children }: Omit<ModalLayerProps, 'visible'>) {
  const { reduceMotion } = useTheme().theme;
  const justOpened = useJustChanged('open');
  return (
    <Modal
      transparent
      statusBarTranslucent={coversStatusBar}
      navigationBarTranslucent={coversStatusBar}
      animationType={reduceMotion ? 'none' : 'fade'}
      onRequestClose={onRequestClose}
      aria-label={label}
      // The rest of the press that opened it chooses nothing in it. A screen reader presses without a touch, and may.
      // A view of our own would not do: Android drops one that only lays out, and attaches all within it anew.
      style={{ pointerEvents: justOpened ? 'none' : 'auto' }}
    >
      {children}
    </Modal>
  );
}
