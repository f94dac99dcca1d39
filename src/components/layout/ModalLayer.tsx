import { Modal } from 'react-native';
import { useTheme } from '@/design/theme';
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
      {children}
    </Modal>
  );
}
