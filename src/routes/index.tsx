export { IndexGateScreen as default } from '@/shell/IndexGateScreen';
