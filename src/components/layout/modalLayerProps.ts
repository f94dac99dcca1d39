import type { ReactNode } from 'react';

export interface ModalLayerProps {
  visible: boolean;
  /** What a screen reader calls the dialog. */
  label: string;
  /** The user wants to leave: by the system's back action, or by Escape. The layer stays until `visible` turns off. */
  onRequestClose: () => void;
  /** Extends the layer under the status bar. */
  coversStatusBar?: boolean;
  children: ReactNode;
}
