import { askForFile } from '../askForFile';
import { showCamera } from '../camera/videoCamera';
import { type Jpeg, type JpegOptions, toJpeg } from '../jpeg';
import { createSignButton, showPageDialog } from '../pageDialog';
import { longestSideOf } from './longestSide';
import type { ImagePicker } from './types';

export const imagePicker: ImagePicker = {
  pick({ from, square, quality }) {
    const options = { square, quality, longestSide: longestSideOf({ square }) };
    return from === 'camera' ? takePicture(options) : chooseFile(options);
  },
};

async function chooseFile(options: JpegOptions): Promise<Jpeg | null> {
  const file = await askForFile('image/*');
  return file && toJpeg(await createImageBitmap(file), options);
}

async function takePicture(options: JpegOptions): Promise<Jpeg | null> {
  const video = document.createElement('video');
  video.style.cssText =
    'display: block; width: 100%; max-height: 60vh; border-radius: 12px; margin-bottom: 12px';
  const track = await showCamera(video);
  let picture: Jpeg | null = null;
  await showPageDialog((dialog, close) => {
    function shoot() {
      picture = toJpeg(video, options);
      close();
    }
    dialog.append(video, createSignButton('shoot', shoot), createSignButton('close', close));
  });
  track.stop();
  return picture;
}
