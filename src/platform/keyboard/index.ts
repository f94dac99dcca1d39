import { Keyboard } from 'react-native';
import type { SoftKeyboard } from './types';

export const softKeyboard: SoftKeyboard = {
  onHeightChange(listener) {
    const shown = Keyboard.addListener('keyboardDidShow', (event) =>
      listener(Math.max(0, event.endCoordinates?.height ?? 0)),
    );
    const hidden = Keyboard.addListener('keyboardDidHide', () => listener(0));
    return () => {
      shown.remove();
      hidden.remove();
    };
  },
  isCountedAboveBar: true,
  dismiss: () => Keyboard.dismiss(),
};
