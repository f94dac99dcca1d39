import { tCore } from '@/core/texts';
import type { AccountServerClient, ApiNetworkFailure } from './types';

/** Accounts are not part of the app yet: every request ends as it does without a network. */
async function noConnection(): Promise<ApiNetworkFailure> {
  return { ok: false, kind: 'network', message: tCore('api.noConnection', { ns: 'platform' }) };
}

export const apiClient: AccountServerClient = {
  configureAuthInterceptor() {},

  startEmailOtp: noConnection,
  verifyEmailOtp: noConnection,
  getSocialProviders: noConnection,
  exchangeSocialAuth: noConnection,
  getPasskeyLoginOptions: noConnection,
  verifyPasskeyLogin: noConnection,
  getPasskeyRegisterOptions: noConnection,
  verifyPasskeyRegister: noConnection,
  deletePasskey: noConnection,
  refreshToken: noConnection,
  logout: noConnection,
  getMe: noConnection,
  listSessions: noConnection,
  revokeSession: noConnection,
  logoutAll: noConnection,

  updateUserLocale: noConnection,
  exportServerAccount: noConnection,
  deleteServerAccount: noConnection,
  startLinkEmail: noConnection,
  verifyLinkEmail: noConnection,
  linkSocialAccount: noConnection,
  unlinkSocialAccount: noConnection,
  uploadAvatar: noConnection,
  deleteAvatar: noConnection,

  pushSync: noConnection,
  pullSync: noConnection,
  pushSyncDelta: noConnection,
  pullSyncDelta: noConnection,

  getFamilyOverview: noConnection,
  renameFamily: noConnection,
  createFamilyInvite: noConnection,
  previewFamilyInvite: noConnection,
  revokeFamilyInvite: noConnection,
  acceptFamilyInvite: noConnection,
  removeFamilyMember: noConnection,
  leaveFamily: noConnection,
  transferFamilyOrganizer: noConnection,
  sendFamilyReminder: noConnection,
  ackFamilyReminder: noConnection,

  lookupMedicineByGtin: noConnection,
  searchMedicines: noConnection,
  lookupMedicineByOcr: noConnection,
  contributeMedicine: noConnection,
  uploadMedicinePhoto: noConnection,
  deleteMedicinePhoto: noConnection,

  registerPushToken: noConnection,
  unregisterPushToken: noConnection,
  sendTestPush: noConnection,
  syncScheduledWebReminders: noConnection,

  checkHealth: noConnection,
  getLatestRelease: noConnection,
  submitFeedback: noConnection,
};
