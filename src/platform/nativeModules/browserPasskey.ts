import type { KalvioPasskeyModule } from './types';

/** Fails like the phone's module: the code tells what happened, and the app has its own words for it. */
class PasskeyError extends Error {
  constructor(
    readonly code: string,
    cause: unknown,
  ) {
    super('', { cause });
  }
}

/** The browser gives one answer for a refusal, a time-out and a missing passkey: all count as backing out. */
const CODE_BY_ERROR_NAME: Readonly<Record<string, string>> = {
  NotAllowedError: 'PASSKEY_CANCELLED',
  AbortError: 'PASSKEY_CANCELLED',
  NotSupportedError: 'PASSKEY_UNSUPPORTED',
  SecurityError: 'PASSKEY_UNSUPPORTED',
};

/** Passkeys through the browser. Options and credentials are the JSON forms of the WebAuthn standard. */
export const browserPasskey: KalvioPasskeyModule = {
  isSupported: async () => typeof PublicKeyCredential?.parseCreationOptionsFromJSON === 'function',
  createPasskey: (optionsJson) =>
    toCredentialJson(() =>
      navigator.credentials.create({
        publicKey: PublicKeyCredential.parseCreationOptionsFromJSON(readOptions(optionsJson)),
      }),
    ),
  getPasskey: (optionsJson) =>
    toCredentialJson(() =>
      navigator.credentials.get({
        publicKey: PublicKeyCredential.parseRequestOptionsFromJSON(readOptions(optionsJson)),
      }),
    ),
};

/** Servers send the options bare or, as the browser's own call takes them, under "publicKey". */
function readOptions(optionsJson: string) {
  const options = JSON.parse(optionsJson);
  return options.publicKey ?? options;
}

async function toCredentialJson(ask: () => Promise<Credential | null>): Promise<string> {
  try {
    const credential = await ask();
    if (credential) return JSON.stringify(credential);
  } catch (error) {
    const name = error instanceof Error || error instanceof DOMException ? error.name : '';
    throw new PasskeyError(CODE_BY_ERROR_NAME[name] ?? 'PASSKEY_FAILED', error);
  }
  throw new PasskeyError('PASSKEY_NO_CREDENTIAL', undefined);
}
