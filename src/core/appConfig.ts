import { readAppConstants } from '@/platform/appConstants';
import { installer } from '@/platform/installer';
import { getKalvioAlarm, getKalvioRuStorePush } from '@/platform/nativeModules';
import { settings } from '../../settings';
import { embeddedReleaseManifest } from './embeddedReleaseManifest';

export interface AppConfig {
  /** The account server's origin, without a trailing "/". */
  readonly apiBaseUrl: string;
  /** Only shown: the update runtime has an address of its own. */
  readonly otaUrl: string;
  readonly otaChannel: string;
  /** "direct-apk" or "rustore". */
  readonly distributionChannel: string;
  /** Whether the app offers and installs new packages by itself. */
  readonly enableDirectApkUpdater: boolean;
  readonly appVersion: string;
  readonly buildNumber: number;
  readonly runtimeVersion: string;
  readonly cloudTipsUrl: string;
  readonly boostyUrl: string;
  readonly supportPageUrl: string;
  readonly legalOrigin: string;
}

type Constants = Pick<ReturnType<typeof readAppConstants>, 'appVersion' | 'runtimeVersion' | 'extra'>;
type ReleaseVersions = Partial<
  Pick<typeof embeddedReleaseManifest, 'versionName' | 'versionCode' | 'runtimeVersion'>
>;
type TextSetting = Exclude<keyof typeof settings, 'enableDirectApkUpdater'>;

/** What the build was made with. Empty values count as missing, and the standard settings stand in for them. */
export function createAppConfig(
  { appVersion, runtimeVersion, extra }: Constants,
  release: ReleaseVersions = embeddedReleaseManifest,
): AppConfig {
  const text = (name: TextSetting) => readText(extra, name);
  const origin = (name: TextSetting) => readOrigin(extra, name);
  const distributionChannel = text('distributionChannel');
  return {
    apiBaseUrl: origin('apiBaseUrl'),
    otaUrl: text('otaUrl'),
    otaChannel: text('otaChannel'),
    distributionChannel,
    enableDirectApkUpdater:
      typeof extra.enableDirectApkUpdater === 'boolean'
        ? extra.enableDirectApkUpdater
        : distributionChannel === 'direct-apk',
    appVersion: appVersion || release.versionName || '2.0.1',
    buildNumber: Number(extra.buildNumber || release.versionCode || 21),
    runtimeVersion: runtimeVersion || release.runtimeVersion || '2.0.0',
    cloudTipsUrl: text('cloudTipsUrl'),
    boostyUrl: text('boostyUrl'),
    supportPageUrl: text('supportPageUrl'),
    legalOrigin: origin('legalOrigin'),
  };
}

const constants = readAppConstants();

export const appConfig: AppConfig = createAppConfig(constants);

/** The build's further addresses and accounts; `settings.ts` says what each is for. */
export const buildSettings = {
  webOrigin: readOrigin(constants.extra, 'webOrigin'),
  inviteOrigin: readOrigin(constants.extra, 'inviteOrigin'),
  makerOrigin: readOrigin(constants.extra, 'makerOrigin'),
  linkScheme: readText(constants.extra, 'linkScheme'),
  supportHandle: readText(constants.extra, 'supportHandle'),
  supportUrl: readText(constants.extra, 'supportUrl'),
  yandexClientId: readText(constants.extra, 'yandexClientId'),
  yandexAuthorizeUrl: readText(constants.extra, 'yandexAuthorizeUrl'),
  yandexPlaceholderEmailDomain: readText(constants.extra, 'yandexPlaceholderEmailDomain'),
  vkClientId: readText(constants.extra, 'vkClientId'),
  vkAuthorizeUrl: readText(constants.extra, 'vkAuthorizeUrl'),
  vkRedirectHost: readText(constants.extra, 'vkRedirectHost'),
  vkSecondRedirectHost: readText(constants.extra, 'vkSecondRedirectHost'),
  vkPlaceholderEmailDomain: readText(constants.extra, 'vkPlaceholderEmailDomain'),
} as const;

/** Gives the address of a legal page such as "/privacy", in the language when one is given. */
export function buildLegalDocumentUrl(path: string, language?: string | null): string {
  const locale = language?.trim().toLowerCase();
  return `${appConfig.legalOrigin}${path}${locale ? `?lang=${encodeURIComponent(locale)}` : ''}`;
}

/** Tells whether the app runs inside the development sandbox host instead of a build of its own. */
export function isDevSandboxHost(): boolean {
  try {
    const { executionEnvironment, appOwnership } = readAppConstants();
    return executionEnvironment === 'storeClient' || appOwnership === 'expo';
  } catch {
    return false;
  }
}

/** Tells whether the module is there that rings exact alarms. */
export function hasNativeKalvioAlarm(): boolean {
  try {
    return getKalvioAlarm() !== null;
  } catch {
    return false;
  }
}

/** Tells whether a phone can get push messages: Google's need the publisher's Firebase project, RuStore's its module. */
export function hasPushService(): boolean {
  return constants.extra.hasGooglePush === true || getKalvioRuStorePush() !== null;
}

/** The alarm module also verifies downloaded packages, and the app installs none that is not verified. */
export function isUpdatedByHand(): boolean {
  return installer.isSupported && !hasNativeKalvioAlarm();
}

export function getRuntimeTargetLabel(): string {
  return isDevSandboxHost() ? 'development-sandbox' : 'android-native';
}

function readText(extra: Constants['extra'], name: TextSetting): string {
  return String(extra[name] || settings[name]);
}

function readOrigin(extra: Constants['extra'], name: TextSetting): string {
  return readText(extra, name).replace(/\/+$/, '');
}
