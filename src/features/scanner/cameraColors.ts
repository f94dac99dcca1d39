/** They lie on the camera's picture, which is the same in both themes. */
export const CAMERA_COLORS = {
  backdrop: '#0B1416',
  shade: 'rgba(5, 14, 16, 0.72)',
  busy: '#F5B546',
  found: '#5CE6A0',
  ready: '#84D4D3',
} as const;
