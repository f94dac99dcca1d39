export { DevComponentsGalleryScreen as default } from '@/shell/dev/DevComponentsGalleryScreen';
