import type { Notifications } from './types';

export const notifications: Notifications = {
  async setChannel() {},
  async post() {},
  async cancelAllScheduled() {},
  async dismiss() {},
  getPresented: async () => [],
  setPresentationRule() {},
  onReceived: () => () => {},
  onTap: () => () => {},
  getLaunchTap: async () => null,
  async clearLaunchTap() {},
  toForeignId: (id) => `foreign:${id}`,
  getDevicePushToken: async () => null,
  onPushTokenChange: () => () => {},
};
