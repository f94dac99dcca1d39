export type PermissionName = 'notifications' | 'camera' | 'photos' | 'calendar';

export interface PermissionAnswer {
  granted: boolean;
  /** "unsupported": the device has nothing that could be allowed. */
  status: 'granted' | 'denied' | 'undetermined' | 'unsupported';
  /** False when the system would no longer show its request. */
  canAskAgain: boolean;
}

export interface Permissions {
  read(name: PermissionName): Promise<PermissionAnswer>;
  /** Shows the system's request where it still can. */
  request(name: PermissionName): Promise<PermissionAnswer>;
}
