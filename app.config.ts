import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { loadModuleSync } from '@expo/require-utils';
import type { ExpoConfig } from 'expo/config';
import { AndroidConfig, type ConfigPlugin, withAndroidManifest } from 'expo/config-plugins';

// Expo turns only this file into JavaScript. The others of ours go through the same loader by hand.
const { packaging, settings }: typeof import('./settings') = loadModuleSync(join(__dirname, 'settings.ts'));
const { embeddedReleaseManifest: release }: typeof import('./src/core/embeddedReleaseManifest') =
  loadModuleSync(join(__dirname, 'src/core/embeddedReleaseManifest.ts'));

const BRAND = '#0A7F88';
/** What shows before the first frame: the background of the app's light and dark themes. */
const BACKGROUND = { light: '#F7FAF9', dark: '#101414' };

/** Android 12 does not know `USE_EXACT_ALARM` yet. */
const EXACT_ALARMS_ON_ANDROID_12 = {
  'android:name': 'android.permission.SCHEDULE_EXACT_ALARM',
  'android:maxSdkVersion': '32',
};

const installsItsUpdates = settings.enableDirectApkUpdater ?? settings.distributionChannel === 'direct-apk';

const config: ExpoConfig = {
  name: 'Kalvio',
  slug: 'kalvio',
  version: release.versionName,
  runtimeVersion: release.runtimeVersion,
  // Sign-in with VK ID comes back under a scheme that belongs to the client id.
  scheme: [settings.linkScheme, `vk${settings.vkClientId}`],
  platforms: ['android', 'web'],
  icon: './assets/icons-3d/launcher/icon.png',
  userInterfaceStyle: 'automatic',
  backgroundColor: BACKGROUND.light,
  android: {
    package: packaging.androidPackage,
    adaptiveIcon: {
      foregroundImage: './assets/icons-3d/launcher/adaptive-foreground.png',
      monochromeImage: './assets/icons-3d/launcher/adaptive-monochrome.png',
      backgroundColor: BRAND,
    },
    versionCode: release.versionCode,
    // The database would come back without its key, which never leaves the device.
    allowBackup: false,
    googleServicesFile: packaging.googleServices || undefined,
    permissions: [
      // Without it Android may ring up to an hour late.
      'android.permission.USE_EXACT_ALARM',
      ...(installsItsUpdates ? ['android.permission.REQUEST_INSTALL_PACKAGES'] : []),
    ],
    // Expo's template asks to draw over other apps, which nothing here does.
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
    intentFilters: [
      {
        action: 'VIEW',
        autoVerify: true,
        category: ['BROWSABLE', 'DEFAULT'],
        data: [
          webLink(settings.inviteOrigin, '/join/'),
          // Android compares paths letter for letter, and an invitation may be typed in the capitals of its code.
          webLink(settings.inviteOrigin, '/JOIN/'),
          webLink(settings.webOrigin, '/app/'),
          webLink(settings.webOrigin, '/v1/auth/social/'),
          webLink(settings.makerOrigin, '/v1/auth/social/'),
        ],
      },
    ],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/icons-3d/launcher/icon.png' },
  updates: {
    url: settings.otaUrl,
    requestHeaders: { 'expo-channel-name': settings.otaChannel },
    // The app itself decides when to look for an update.
    checkAutomatically: 'NEVER',
    ...(packaging.otaCertificate
      ? {
          codeSigningCertificate: packaging.otaCertificate,
          codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' as const },
        }
      : { enabled: false }),
  },
  plugins: [
    ['expo-router', { root: 'src/routes' }],
    ['expo-sqlite', { useSQLCipher: true }],
    [
      'expo-splash-screen',
      {
        image: './assets/icons-3d/launcher/icon.png',
        imageWidth: 120,
        backgroundColor: BACKGROUND.light,
        dark: { backgroundColor: BACKGROUND.dark },
      },
    ],
    ['expo-camera', { microphonePermission: false, recordAudioAndroid: false }],
    ['expo-image-picker', { microphonePermission: false }],
    // Only for builds with a server on the local network.
    ['expo-build-properties', { android: { usesCleartextTraffic: settings.apiBaseUrl.startsWith('http:') } }],
    'expo-calendar',
    [
      'expo-notifications',
      {
        icon: './assets/icons-3d/launcher/notification-icon.png',
        color: BRAND,
        // Android plays a channel's melody only from the app's own resources.
        sounds: readdirSync(join(__dirname, 'assets/sounds'))
          .filter((name) => name.endsWith('.wav'))
          .map((name) => `./assets/sounds/${name}`),
      },
    ],
    'expo-secure-store',
    'expo-system-ui',
    'expo-web-browser',
    '@react-native-community/datetimepicker',
  ],
  experiments: { reactCompiler: true },
  extra: { ...settings, hasGooglePush: packaging.googleServices !== '' },
};

function webLink(origin: string, pathPrefix: string) {
  const { protocol, host } = new URL(origin);
  return { scheme: protocol.replace(':', ''), host, pathPrefix };
}

/** Expo's list of permissions cannot name a last version for one. */
const withExactAlarmsOnAndroid12: ConfigPlugin = (app) =>
  withAndroidManifest(app, (android) => {
    const declared = android.modResults.manifest['uses-permission'] ?? [];
    android.modResults.manifest['uses-permission'] = [
      ...declared.filter(({ $ }) => $['android:name'] !== EXACT_ALARMS_ON_ANDROID_12['android:name']),
      { $: EXACT_ALARMS_ON_ANDROID_12 },
    ];
    return android;
  });

/**
 * The package for updates has the activity wait until it knows which code to run. A link that the phone hands over
 * meanwhile is lost: one that is pressed after the phone has ended the app, but still lists it among the recent ones.
 * Nothing needs that wait: React Native loads the code on a thread of its own, which waits for the package by itself.
 */
const withLinksBeforeTheCode = AndroidConfig.BuildProperties.createBuildGradlePropsConfigPlugin<ExpoConfig>([
  { propName: 'EX_UPDATES_ANDROID_DELAY_LOAD_APP', propValueGetter: () => 'false' },
]);

export default withLinksBeforeTheCode(withExactAlarmsOnAndroid12(config));
