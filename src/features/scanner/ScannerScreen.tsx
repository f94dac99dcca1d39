import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function ScannerScreen() {
  return <PlaceholderScreen name="ScannerScreen" />;
}
