import type { IconPictureProps } from './IconPicture';

/** The browser's own element: React Native's image takes three of them, and a screen reader names it twice. */
export function IconPicture({ source, size, label, testID, onError }: IconPictureProps) {
  return (
    <img
      // A picture of the app is an object that names its address, or that address itself.
      src={String(source)}
      alt={label}
      data-testid={testID}
      draggable={false}
      onError={onError}
      // Stacked like every other view, which would otherwise lie above it.
      style={{
        width: size,
        height: size,
        flexShrink: 0,
        objectFit: 'contain',
        position: 'relative',
        zIndex: 0,
      }}
    />
  );
}
