import * as ExpoLinking from 'expo-linking';
import * as WebBrowser from 'expo-web-browser';
import type { Linking } from './types';

export const linking: Linking = {
  getInitialUrl: () => ExpoLinking.getInitialURL(),
  onUrl(listener) {
    const subscription = ExpoLinking.addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
  async open(url) {
    await ExpoLinking.openURL(url);
  },
  async openInAppBrowser(url) {
    const { type } = await WebBrowser.openBrowserAsync(url, { showTitle: true, enableBarCollapsing: true });
    // Android says that the browser has opened, and never that it was closed.
    if (type === WebBrowser.WebBrowserResultType.OPENED) await new Promise(() => {});
  },
  isBrowserBesideApp: false,
  completePendingBrowserSession() {
    WebBrowser.maybeCompleteAuthSession();
  },
};
