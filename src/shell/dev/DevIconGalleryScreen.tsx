import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function DevIconGalleryScreen() {
  return <PlaceholderScreen name="DevIconGalleryScreen" />;
}
