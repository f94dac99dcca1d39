import { isDevSandboxHost } from '@/core/appConfig';
import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { readFields } from '@/data/wire/readJson';
import { getDeviceNames } from '@/platform/device';
import { getKalvioPasskey } from '@/platform/nativeModules';
import type { KalvioPasskeyModule } from '@/platform/nativeModules/types';

export interface PasskeySupportInfo {
  supported: boolean;
  platformLabel: string;
  /** Why not. */
  reason?: string;
}

/** At most one is set. Backing out is no error, and a missing passkey is worth a hint. */
interface FailureMark {
  cancelled?: true;
  noCredential?: true;
  unsupported?: true;
}

export type PasskeyResult =
  { ok: true; credentialJson: string } | ({ ok: false; message: string } & FailureMark);

const FAILURES: Readonly<Record<string, { text: TextKey<'platform'>; mark: FailureMark }>> = {
  PASSKEY_CANCELLED: { text: 'passkey.cancelled', mark: { cancelled: true } },
  PASSKEY_NO_CREDENTIAL: { text: 'passkey.noSavedKeys', mark: { noCredential: true } },
  PASSKEY_UNSUPPORTED: { text: 'passkey.unsupportedDevice', mark: { unsupported: true } },
};
const OTHER_FAILURE = { text: 'passkey.operationFailed', mark: {} } as const;

/** The device by brand and model: what its passkey and its session are called. */
export function defaultPasskeyDeviceLabel(): string {
  const names = getDeviceNames();
  const brand = names.brand?.trim() ?? '';
  const model = names.model?.trim() ?? '';
  if (!model) return 'Android · Kalvio';
  return brand && !model.toLowerCase().startsWith(brand.toLowerCase()) ? `${brand} ${model}` : model;
}

/** Whether passkeys are worth offering at all: a build without their module never has any. */
export function offersPasskeys(): boolean {
  return getKalvioPasskey() !== null;
}

/** Asked anew before each use: without a screen lock, for example, a device has no passkeys any more. */
export async function getPasskeySupportInfo(): Promise<PasskeySupportInfo> {
  if (isDevSandboxHost()) return unsupported('Expo Go', 'passkey.nativeOnlyHint');
  try {
    const passkeys = getKalvioPasskey();
    if (!passkeys) {
      return unsupported(tCore('passkey.mobileDevice', { ns: 'platform' }), 'passkey.buildUnavailable');
    }
    return (await passkeys.isSupported())
      ? { supported: true, platformLabel: defaultPasskeyDeviceLabel() }
      : unsupported('Android', 'passkey.android9Required');
  } catch {
    return unsupported('Android', 'passkey.unavailableDevice');
  }
}

/** Makes a passkey. Options and credential pass between the account server and the device as they are. */
export function createPasskeyCredential(optionsJson: string): Promise<PasskeyResult> {
  return ask((passkeys) => passkeys.createPasskey(optionsJson));
}

/** Signs the server's challenge with a saved passkey. */
export function getPasskeyAssertion(optionsJson: string): Promise<PasskeyResult> {
  return ask((passkeys) => passkeys.getPasskey(optionsJson));
}

async function ask(operation: (passkeys: KalvioPasskeyModule) => Promise<string>): Promise<PasskeyResult> {
  const { supported, reason } = await getPasskeySupportInfo();
  const passkeys = supported ? getKalvioPasskey() : null;
  if (!passkeys) {
    const message = reason || tCore('passkey.unavailableShort', { ns: 'platform' });
    return { ok: false, unsupported: true, message };
  }
  try {
    return { ok: true, credentialJson: await operation(passkeys) };
  } catch (error) {
    const { code, message } = readFields<{ code: string; message: string }>(error);
    const { text, mark } = FAILURES[code ?? ''] ?? OTHER_FAILURE;
    return { ok: false, ...mark, message: message || tCore(text, { ns: 'platform' }) };
  }
}

function unsupported(platformLabel: string, reason: TextKey<'platform'>): PasskeySupportInfo {
  return { supported: false, platformLabel, reason: tCore(reason, { ns: 'platform' }) };
}
