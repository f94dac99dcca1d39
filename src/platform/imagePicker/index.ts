import { launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';
import type { ImagePicker } from './types';

export const imagePicker: ImagePicker = {
  async pick({ from, square, quality }) {
    const launch = from === 'camera' ? launchCameraAsync : launchImageLibraryAsync;
    const result = await launch({
      mediaTypes: ['images'],
      allowsEditing: true,
      aspect: square ? [1, 1] : undefined,
      quality,
      base64: true,
    });
    const picture = result.assets?.[0];
    return picture ? { uri: picture.uri, base64: picture.base64 ?? undefined } : null;
  },
};
