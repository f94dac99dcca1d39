/** Whether the device has a connection, or null when the platform does not say. */
export function getOnlineState(): boolean | null {
  return typeof navigator === 'undefined' || typeof navigator.onLine !== 'boolean' ? null : navigator.onLine;
}
