/**
 * The settings of a build: every address, account and identifier that belongs to whoever publishes the app.
 * An environment variable of the given name overrides each while the app is built; `app.config.ts` writes
 * the results into the build, and the app reads them through `src/core/appConfig.ts`. Nothing else knows an
 * address. What stands here are reserved example addresses, which lead nowhere.
 */

function setting(variable: string, standard: string): string {
  return process.env[variable] || standard;
}

function flag(variable: string): boolean | undefined {
  const value = process.env[variable];
  return value ? value === 'true' : undefined;
}

/** What only the making of the Android package needs. */
export const packaging = {
  androidPackage: setting('KALVIO_ANDROID_PACKAGE', 'example.kalvio.app'),
  /**
   * The certificate (a PEM file) of whoever signs the over-the-air updates. Without it the app could not tell
   * whose code it runs, so such a build takes no updates over the air.
   */
  otaCertificate: setting('KALVIO_OTA_CERTIFICATE', ''),
  /**
   * The file "google-services.json" of the publisher's Firebase project. Without it the phone gets no token for
   * Google's push messages; those of RuStore don't need it.
   */
  googleServices: setting('KALVIO_GOOGLE_SERVICES', ''),
};

/** The product's web site. It serves the legal pages, the invite links and the sign-in callbacks. */
const webOrigin = setting('KALVIO_WEB_ORIGIN', 'https://kalvio.example');

export const settings = {
  webOrigin,
  /** The account server. */
  apiBaseUrl: setting('KALVIO_API_BASE_URL', webOrigin),
  legalOrigin: setting('KALVIO_LEGAL_ORIGIN', webOrigin),
  /** Serves "/join/" and an invite's code. */
  inviteOrigin: setting('KALVIO_INVITE_ORIGIN', webOrigin),
  supportPageUrl: setting('KALVIO_SUPPORT_PAGE_URL', `${webOrigin}/#support`),
  /** The product's host under its maker's domain: sign-in callbacks may come from there too. */
  makerOrigin: setting('KALVIO_MAKER_ORIGIN', 'https://kalvio.maker.example'),

  /** Addresses that begin with it and "://" open the app. */
  linkScheme: setting('KALVIO_LINK_SCHEME', 'kalvio'),

  /** Over-the-air updates: the address of their manifest, and which of them this build follows. */
  otaUrl: setting('KALVIO_OTA_URL', 'https://updates.kalvio.example/api/manifest'),
  otaChannel: setting('KALVIO_OTA_CHANNEL', 'stable'),
  /** "direct-apk", which updates itself from the account server, or "rustore". */
  distributionChannel: setting('KALVIO_DISTRIBUTION_CHANNEL', 'direct-apk'),

  /** Whether the app installs its updates by itself. When not given, builds for "direct-apk" do. */
  enableDirectApkUpdater: flag('KALVIO_DIRECT_APK_UPDATER'),

  /** The donation links: single tips, and a membership. */
  cloudTipsUrl: setting('KALVIO_CLOUD_TIPS_URL', 'https://tips.example/kalvio'),
  boostyUrl: setting('KALVIO_BOOSTY_URL', 'https://membership.example/kalvio'),

  /** The support contact: an account on the Telegram messenger, as people write it and as a link. */
  supportHandle: setting('KALVIO_SUPPORT_HANDLE', '@kalvio_example'),
  supportUrl: setting('KALVIO_SUPPORT_URL', 'https://messenger.example/kalvio_example'),

  /** Sign-in with Yandex ID. */
  yandexClientId: setting('KALVIO_YANDEX_CLIENT_ID', '00000000000000000000000000000000'),
  yandexAuthorizeUrl: setting('KALVIO_YANDEX_AUTHORIZE_URL', 'https://yandex-id.example/authorize'),
  /** The account server gives people who sign in without an e-mail address one under this domain. */
  yandexPlaceholderEmailDomain: setting('KALVIO_YANDEX_EMAIL_DOMAIN', 'yandex.kalvio.example'),

  /** Sign-in with VK ID. It returns to "vk", the client id, "://" and one of the two hosts. */
  vkClientId: setting('KALVIO_VK_CLIENT_ID', '00000000'),
  vkAuthorizeUrl: setting('KALVIO_VK_AUTHORIZE_URL', 'https://vk-id.example/authorize'),
  vkRedirectHost: setting('KALVIO_VK_REDIRECT_HOST', 'vk-id.example'),
  vkSecondRedirectHost: setting('KALVIO_VK_SECOND_REDIRECT_HOST', 'vk.example'),
  vkPlaceholderEmailDomain: setting('KALVIO_VK_EMAIL_DOMAIN', 'vk.kalvio.example'),
};
