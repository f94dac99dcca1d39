import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function PetDetailScreen() {
  return <PlaceholderScreen name="PetDetailScreen" />;
}
