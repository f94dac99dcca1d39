import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { type ImagePickerAsset, launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';
import { longestSideOf } from './longestSide';
import type { ImagePicker, PickedImage, PickOptions } from './types';

export const imagePicker: ImagePicker = {
  async pick(options) {
    const launch = options.from === 'camera' ? launchCameraAsync : launchImageLibraryAsync;
    const result = await launch({
      mediaTypes: ['images'],
      allowsEditing: true,
      aspect: options.square ? [1, 1] : undefined,
      // It is compressed below, once.
      quality: 1,
    });
    const picture = result.assets?.[0];
    return picture ? toJpeg(picture, options) : null;
  },
};

async function toJpeg({ uri, width, height }: ImagePickerAsset, options: PickOptions): Promise<PickedImage> {
  const longestSide = longestSideOf(options);
  const drawing = ImageManipulator.manipulate(uri);
  if (Math.max(width, height) > longestSide) {
    drawing.resize(width > height ? { width: longestSide } : { height: longestSide });
  }
  const image = await drawing.renderAsync();
  const jpeg = await image.saveAsync({ format: SaveFormat.JPEG, compress: options.quality, base64: true });
  // Pictures of a phone's camera take up to 50 MB of memory each.
  drawing.release();
  image.release();
  return { uri: jpeg.uri, base64: jpeg.base64 };
}
