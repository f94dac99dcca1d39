export { DoctorReportScreen as default } from '@/features/report/DoctorReportScreen';
