import { Redirect } from 'expo-router';
import { lazy } from 'react';

// Spelled out in both screens: only so does the bundler see that the app's own build needs no gallery.
const Gallery =
  __DEV__ || process.env.EXPO_PUBLIC_KALVIO_TEST_HOOK === '1'
    ? lazy(() => import('./IconGalleryPage'))
    : null;

/** While developing, all icons and pictures; otherwise the way to Today. */
export function DevIconGalleryScreen() {
  return Gallery ? <Gallery /> : <Redirect href="/(tabs)/today" />;
}
