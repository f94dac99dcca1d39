import * as ExpoLinking from 'expo-linking';
import * as WebBrowser from 'expo-web-browser';
import { secureStore } from '../secureStore';
import { createStartLink } from './startLink';
import type { Linking } from './types';

export const linking: Linking = {
  getInitialUrl: createStartLink(
    {
      getNewest: ExpoLinking.getLinkingURL,
      forgetNewest: ExpoLinking.clearInitialURL,
      getOfTask: ExpoLinking.getInitialURL,
    },
    secureStore,
  ),
  onUrl(listener) {
    const subscription = ExpoLinking.addEventListener('url', ({ url }) => {
      // Or the next activity of this process would take it for its own.
      ExpoLinking.clearInitialURL();
      listener(url);
    });
    return () => subscription.remove();
  },
  async open(url) {
    await ExpoLinking.openURL(url);
  },
  async openInAppBrowser(url) {
    const { type } = await WebBrowser.openBrowserAsync(await url, {
      showTitle: true,
      enableBarCollapsing: true,
    });
    // Android says that the browser has opened, and never that it was closed.
    if (type === WebBrowser.WebBrowserResultType.OPENED) await new Promise(() => {});
  },
  isBrowserBesideApp: false,
  completePendingBrowserSession() {
    WebBrowser.maybeCompleteAuthSession();
  },
};
