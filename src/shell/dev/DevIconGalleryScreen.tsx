import { Redirect } from 'expo-router';

export function DevIconGalleryScreen() {
  return <Redirect href="/(tabs)/today" />;
}
