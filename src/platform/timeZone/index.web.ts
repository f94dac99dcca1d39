/** A browser's local times follow the device's zone by themselves. */
export async function followTimeZone(): Promise<void> {}
