import { readAppConstants } from '@/platform/appConstants';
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
type TextSetting = {
  [Name in keyof typeof settings]: (typeof settings)[Name] extends string ? Name : never;
}[keyof typeof settings];

/** What the build was made with. Empty values count as missing, and the standard settings stand in for them. */
export function createAppConfig(
  { appVersion, runtimeVersion, extra }: Constants,
  release: ReleaseVersions = embeddedReleaseManifest,
): AppConfig {
  const text = (name: TextSetting) => String(extra[name] || settings[name]);
  const distributionChannel = text('distributionChannel');
  return {
    apiBaseUrl: withoutTrailingSlashes(text('apiBaseUrl')),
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
    legalOrigin: withoutTrailingSlashes(text('legalOrigin')),
  };
}

const constants = readAppConstants();

export const appConfig: AppConfig = createAppConfig(constants);

/** The build's further addresses and accounts; `settings.ts` says what each is for. */
export const buildSettings = {
  webOrigin: buildOrigin('webOrigin'),
  inviteOrigin: buildOrigin('inviteOrigin'),
  makerOrigin: buildOrigin('makerOrigin'),
  linkScheme: buildText('linkScheme'),
  supportHandle: buildText('supportHandle'),
  supportUrl: buildText('supportUrl'),
  yandexClientId: buildText('yandexClientId'),
  yandexAuthorizeUrl: buildText('yandexAuthorizeUrl'),
  yandexPlaceholderEmailDomain: buildText('yandexPlaceholderEmailDomain'),
  vkClientId: buildText('vkClientId'),
  vkAuthorizeUrl: buildText('vkAuthorizeUrl'),
  vkRedirectHost: buildText('vkRedirectHost'),
  vkSecondRedirectHost: buildText('vkSecondRedirectHost'),
  vkPlaceholderEmailDomain: buildText('vkPlaceholderEmailDomain'),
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

export function getRuntimeTargetLabel(): string {
  return isDevSandboxHost() ? 'development-sandbox' : 'android-native';
}

function buildText(name: TextSetting): string {
  return String(constants.extra[name] || settings[name]);
}

function buildOrigin(name: TextSetting): string {
  return withoutTrailingSlashes(buildText(name));
}

function withoutTrailingSlashes(address: string): string {
  return address.replace(/\/+$/, '');
}
