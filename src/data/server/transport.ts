/** Sends one request. The platform's `fetch` is one; tests bring their own. */
export type HttpTransport = (url: string, init: RequestInit) => Promise<Response>;

/** Names under this top level are reserved for examples and lead nowhere: a build without a server has one. */
const EXAMPLE_ADDRESS = /^https?:\/\/[^/:]+\.example(?=[:/]|$)/i;

/**
 * The platform's HTTP client. A failed connection carries no message, for the platform's own is English and
 * tells nothing: the user gets the app's words for it.
 */
export const platformTransport: HttpTransport = async (url, init) => {
  if (EXAMPLE_ADDRESS.test(url)) throw new Error();
  try {
    return await fetch(url, init);
  } catch (cause) {
    throw new Error('', { cause });
  }
};
