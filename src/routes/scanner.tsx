export { ScannerScreen as default } from '@/features/scanner/ScannerScreen';
