// Answers for the server when it is gone. `addOfflineWorker.mjs` puts Workbox and the build's `FILES` before this.

/** A server that has not answered by then counts as gone. */
const SERVER_WAIT_SECONDS = 3;

const { core, navigationPreload, precaching, rangeRequests, routing, strategies } = workbox;

self.skipWaiting();
core.clientsClaim();

// The page itself comes from the server whenever that answers: so each start gets the newest build.
navigationPreload.enable();
routing.registerRoute(
  new routing.NavigationRoute(
    new strategies.NetworkOnly({
      networkTimeoutSeconds: SERVER_WAIT_SECONDS,
      plugins: [{ handlerDidError: keptPage, handlerWillRespond: unlessServerError }],
    }),
  ),
);

// Some browsers play a melody only when they get the piece of it that they ask for.
precaching.addPlugins([new rangeRequests.RangeRequestsPlugin()]);
precaching.precacheAndRoute(FILES);

/** A proxy answers so for a server that is gone. */
function unlessServerError({ request, response }) {
  return response.status >= 500 ? keptPage({ request }) : response;
}

async function keptPage({ request }) {
  return (await precaching.matchPrecache(request.url)) ?? precaching.matchPrecache('/index.html');
}
