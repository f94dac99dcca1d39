/*
 * Builds one scanner for the screen that calls it, wires it to the app's real services and redraws
 * the screen when the scanner's store changes.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { pickMedicinePhotoFromGallery } from '@/components/photos/pickPhoto';
import { kalvioApi } from '@/data/server/kalvioApi';
import { appState } from '@/platform/appState';
import { permissions } from '@/platform/permissions';
import { systemSettings } from '@/platform/systemSettings';
import { useKalvioStore } from '@/store/useKalvioStore';
import { createScanner } from './createScanner';

/** The screen's own scanner, and its present state. */
export function useScanner(isInFront: boolean) {
  // The function form of useState runs createScanner on the first render only; a new scanner on
  // each render would lose the state.
  const [scanner] = useState(() =>
    createScanner({
      getAppState: useKalvioStore.getState,
      server: kalvioApi,
      permissions,
      openAppSettings: systemSettings.openApp,
      pickPhoto: pickMedicinePhotoFromGallery,
    }),
  );
  const state = useStore(scanner.store);

  // Runs on mounting if the screen is in front, and again each time it returns there.
  useEffect(() => {
    if (isInFront) scanner.comeToFront();
  }, [scanner, isInFront]);

  // The user may come back from the system's settings with the camera allowed.
  useEffect(() => {
    void scanner.readCameraPermission();
    return appState.onChange((next) => {
      if (next === 'active') void scanner.readCameraPermission();
    });
  }, [scanner]);

  // The scanner carries the actions, the state what to draw.
  return { scanner, state };
}
