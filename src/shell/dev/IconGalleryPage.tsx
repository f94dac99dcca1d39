/*
 * React.lazy needs the default export, which shows the icons inside DevGallery.
 */
import { IconGallery } from '@/components/gallery/IconGallery';
import { DevGallery } from './DevGallery';

export default function IconGalleryPage() {
  return (
    <DevGallery>
      <IconGallery />
    </DevGallery>
  );
}
