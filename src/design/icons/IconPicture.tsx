/*
 * Draws an icon's picture whole within a square of the given size and reports a failed load
 * through onError, leaving the replacement to the caller.
 */
import { Image, type ImageSourcePropType } from 'react-native';

export interface IconPictureProps {
  source: ImageSourcePropType;
  size: number;
  label: string;
  testID: string;
  onError: () => void;
}

export function IconPicture({ source, size, label, testID, onError }: IconPictureProps) {
  return (
    <Image
      source={source}
      style={{ width: size, height: size }}
      resizeMode="contain"
      fadeDuration={0}
      onError={onError}
      role="img"
      aria-label={label}
      testID={testID}
    />
  );
}
