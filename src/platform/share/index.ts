import * as Sharing from 'expo-sharing';
import { Share as NativeShare } from 'react-native';
import type { Share } from './types';

export const share: Share = {
  async text(message, title) {
    await NativeShare.share({ message, title });
  },
  isFileSharingAvailable: () => Sharing.isAvailableAsync(),
  file: (uri, { mimeType, title }) => Sharing.shareAsync(uri, { mimeType, dialogTitle: title }),
};
