// Answers presses on the notifications of alarms, which stay after the page that showed them was closed.
// The page registers it and shows them: src/platform/nativeModules/browserAlarm/systemNotifications.ts.

const PRESSED = 'kalvio-pressed-alarms';

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(event.action ? keepAction(event) : openIntake(event.notification.data.link));
});

/** The app may be closed, so the press waits in a cache until a page takes it over. */
async function keepAction({ action, notification }) {
  const pressed = {
    actionId: crypto.randomUUID(),
    action,
    timestampMs: Date.now(),
    ...notification.data.intake,
  };
  const cache = await caches.open(PRESSED);
  await cache.put(`/${pressed.actionId}`, new Response(JSON.stringify(pressed)));
  for (const page of await openPages()) page.postMessage({ kalvioAlarm: 'pressed' });
}

async function openIntake(link) {
  // The one used last comes first.
  const [page] = await openPages();
  if (!page) return self.clients.openWindow(link);
  page.postMessage({ kalvioAlarm: 'open', link });
  return page.focus();
}

function openPages() {
  return self.clients.matchAll({ type: 'window', includeUncontrolled: true });
}
