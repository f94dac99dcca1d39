import { appConfig } from '@/core/appConfig';

/**
 * Tells the server that drawing failed. It goes past the server client on purpose: nothing of the session may
 * go along, and a crash of the client itself must still be heard of.
 */
export function reportCrashZeroPii(diagnosticCode: string): void {
  if (!appConfig.apiBaseUrl) return;
  const report = { diagnosticCode, screen: '', platform: 'android', appVersion: appConfig.appVersion };
  fetch(`${appConfig.apiBaseUrl}/v1/telemetry/crash`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(report),
  }).catch(() => {});
}
