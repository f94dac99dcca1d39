// A phone has the app installed, and deletes no app's data by itself.

export async function keepAppOffline(): Promise<void> {}

export async function keepStoredData(): Promise<void> {}
