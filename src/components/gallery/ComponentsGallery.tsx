import { ControlsGallery } from './ControlsGallery';
import { IntakeGallery } from './IntakeGallery';
import { LayoutGallery } from './LayoutGallery';
import { PetGallery } from './PetGallery';
import { SettingsGallery } from './SettingsGallery';

/** Every shared component in its states. */
export function ComponentsGallery() {
  return (
    <>
      <ControlsGallery />
      <LayoutGallery />
      <SettingsGallery />
      <IntakeGallery />
      <PetGallery />
    </>
  );
}
