import { getCalendarPermissions, requestCalendarPermissions } from 'expo-calendar';
import { Camera } from 'expo-camera';
import * as ImagePicker from 'expo-image-picker';
import * as ExpoNotifications from 'expo-notifications';
import type { PermissionAnswer, PermissionName, Permissions } from './types';

interface SystemAnswer {
  granted: boolean;
  status: string;
  canAskAgain: boolean;
}

const sources: Record<
  PermissionName,
  { read: () => Promise<SystemAnswer>; request: () => Promise<SystemAnswer> }
> = {
  notifications: {
    read: () => ExpoNotifications.getPermissionsAsync(),
    request: () => ExpoNotifications.requestPermissionsAsync(),
  },
  camera: {
    read: () => Camera.getCameraPermissionsAsync(),
    request: () => Camera.requestCameraPermissionsAsync(),
  },
  photos: {
    read: () => ImagePicker.getMediaLibraryPermissionsAsync(),
    request: () => ImagePicker.requestMediaLibraryPermissionsAsync(),
  },
  calendar: { read: () => getCalendarPermissions(), request: () => requestCalendarPermissions() },
};

function toAnswer({ granted, status, canAskAgain }: SystemAnswer): PermissionAnswer {
  return {
    granted,
    status: granted ? 'granted' : status === 'denied' ? 'denied' : 'undetermined',
    canAskAgain: canAskAgain !== false,
  };
}

export const permissions: Permissions = {
  read: async (name) => toAnswer(await sources[name].read()),
  request: async (name) => toAnswer(await sources[name].request()),
};
