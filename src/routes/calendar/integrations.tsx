export { CalendarIntegrationsScreen as default } from '@/features/report/CalendarIntegrationsScreen';
