/*
 * Sets the gallery of components below DevGallery's tabs for theme and language.
 */
import { ComponentsGallery } from '@/components/gallery/ComponentsGallery';
import { DevGallery } from './DevGallery';

export default function ComponentsGalleryPage() {
  return (
    <DevGallery>
      <ComponentsGallery />
    </DevGallery>
  );
}
