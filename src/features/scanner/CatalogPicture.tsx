import { useState } from 'react';
import { Image } from 'react-native';
import { appConfig } from '@/core/appConfig';
import { MedicationFormTile, useTheme } from '@/design';
import { resolveMedicinePhotoUri } from '@/domain/cabinet/medicinePhoto';
import { toSafeMedicationForm } from './medicationForm';

interface CatalogPictureProps {
  photoUrl?: string | null;
  form?: string;
  size: number;
}

/** The picture of a package in a catalogue, or that of its form. */
export function CatalogPicture({ photoUrl, form, size }: CatalogPictureProps) {
  const { radius } = useTheme().theme;
  const [failedUri, setFailedUri] = useState<string | null>(null);
  const uri = resolveMedicinePhotoUri({ photoUrl }, appConfig.apiBaseUrl);
  if (!uri || uri === failedUri) return <MedicationFormTile form={toSafeMedicationForm(form)} size={size} />;
  return (
    <Image
      source={{ uri }}
      // The name stands beside it.
      aria-hidden
      resizeMode="cover"
      onError={() => setFailedUri(uri)}
      style={{ width: size, height: size, borderRadius: radius.sm, flexShrink: 0 }}
    />
  );
}
