import { PlaceholderScreen } from '@/components/PlaceholderScreen';

export function DoctorReportScreen() {
  return <PlaceholderScreen name="DoctorReportScreen" />;
}
