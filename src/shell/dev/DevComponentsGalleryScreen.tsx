import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function DevComponentsGalleryScreen() {
  return <PlaceholderScreen name="DevComponentsGalleryScreen" />;
}
