import { useState } from 'react';
import { Image } from 'react-native';
import { appConfig } from '@/core/appConfig';
import { MedicationFormTile } from '@/design';
import { resolveMedicinePhotoSource } from '@/domain/cabinet/medicinePhoto';
import type { CabinetMedicine } from '@/domain/records/cabinet';
import { useAuthorizedImage } from '@/platform/authorizedImage';
import { accessTokenOf } from '@/store/storeHelpers';
import { useKalvioStore } from '@/store/useKalvioStore';

interface MedicinePictureProps {
  medicine: CabinetMedicine;
  /** Of the photo. */
  size: number;
  tileSize?: number;
  tileIconSize?: number;
}

/** The photo of a medicine's package; without one, or until it is there, the picture of its form. */
export function MedicinePicture({ medicine, size, tileSize = size, tileIconSize }: MedicinePictureProps) {
  const accessToken = useKalvioStore(accessTokenOf);
  const photo = useAuthorizedImage(resolveMedicinePhotoSource(medicine, appConfig.apiBaseUrl, accessToken));
  const [failedUri, setFailedUri] = useState<string | null>(null);
  if (!photo || photo.uri === failedUri) {
    return <MedicationFormTile form={medicine.form} size={tileSize} iconSize={tileIconSize} />;
  }
  return (
    <Image
      source={photo}
      // The name stands beside it.
      aria-hidden
      resizeMode="cover"
      onError={() => setFailedUri(photo.uri)}
      style={{ width: size, height: size, borderRadius: Math.round(size / 4), flexShrink: 0 }}
    />
  );
}
