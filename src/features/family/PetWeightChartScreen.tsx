import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function PetWeightChartScreen() {
  return <PlaceholderScreen name="PetWeightChartScreen" />;
}
