import type { Linking } from './types';

export const linking: Linking = {
  getInitialUrl: async () => (typeof location === 'undefined' ? null : location.href),
  onUrl: () => () => {},
  async open(url) {
    window.open(url, '_blank', 'noopener');
  },
  async openInAppBrowser(url) {
    if (!window.open(url, '_blank')) throw new Error('The browser blocked the window');
  },
  completePendingBrowserSession() {},
};
