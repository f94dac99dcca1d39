export interface DeviceNames {
  brand: string | null;
  model: string | null;
}
