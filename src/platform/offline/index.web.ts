/**
 * Has the browser keep this build, so that it opens without its server (`tools/offline`). The build before it is
 * dropped then: only the page that holds the database may ask, since no other is at work. The development server
 * names no worker.
 */
export async function keepAppOffline(): Promise<void> {
  const worker = document.querySelector<HTMLMetaElement>('meta[name="offline-worker"]')?.content;
  if (worker) await navigator.serviceWorker?.register(worker);
}

/** A browser that runs out of room deletes what pages have stored, unless it has agreed to keep it. */
export async function keepStoredData(): Promise<void> {
  // Its refusal changes nothing for the app, and it is asked again at the next start.
  await navigator.storage?.persist?.().catch(() => false);
}
