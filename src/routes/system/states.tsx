export { SystemStatesScreen as default } from '@/shell/diagnostics/SystemStatesScreen';
