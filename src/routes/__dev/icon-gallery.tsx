export { DevIconGalleryScreen as default } from '@/shell/dev/DevIconGalleryScreen';
