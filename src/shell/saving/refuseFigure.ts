import { Keyboard } from 'react-native';
import { useKalvioStore } from '@/store/useKalvioStore';

/**
 * Answers a press that would save a figure which cannot be taken. The field may be out of sight, and the keyboard would
 * hide the toast.
 */
export function refuseFigure(fault: string): void {
  Keyboard.dismiss();
  useKalvioStore.getState().showToast(fault);
}
