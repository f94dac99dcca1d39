/*
 * Sends whoever opens this screen straight to Today, in every build.
 */
import { Redirect } from 'expo-router';

export function DevComponentsGalleryScreen() {
  return <Redirect href="/(tabs)/today" />;
}
