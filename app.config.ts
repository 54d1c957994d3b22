import type { ExpoConfig } from 'expo/config';
import { version } from './package.json';

const {
  HALVOREX_API_URL,
  HALVOREX_ARCORE,
  HALVOREX_SENTRY_DSN,
  HALVOREX_GOOGLE_CLIENT_ID,
  HALVOREX_BUILD,
  HALVOREX_GOOGLE_SERVICES,
  HALVOREX_RELAYS,
} = process.env;

const config: ExpoConfig = {
  name: 'Halvorex',
  slug: 'halvorex',
  scheme: 'halvorex',
  version,
  orientation: 'portrait',
  backgroundColor: '#000000',
  icon: './assets/brand/icon.png',
  platforms: ['android', 'web'],
  android: {
    package: 'app.halvorex',
    googleServicesFile: HALVOREX_GOOGLE_SERVICES,
    permissions: [
      'android.permission.RECORD_AUDIO',
      // Without it, the sensors that aim on the range report five times a second.
      'android.permission.HIGH_SAMPLING_RATE_SENSORS',
      // A group's background task: its jobs outlive a restart, and the user is asked to exempt it from battery saving.
      'android.permission.RECEIVE_BOOT_COMPLETED',
      'android.permission.REQUEST_IGNORE_BATTERY_OPTIMIZATIONS',
    ],
    // What packages ask for and no feature needs. Take one off this list together with the feature that does.
    blockedPermissions: [
      'android.permission.ACCESS_WIFI_STATE',
      'android.permission.ACTIVITY_RECOGNITION',
      'android.permission.NFC',
      'android.permission.READ_MEDIA_VISUAL_USER_SELECTED',
      'android.permission.SYSTEM_ALERT_WINDOW',
      'com.oculus.permission.EYE_TRACKING',
    ],
    adaptiveIcon: {
      foregroundImage: './assets/brand/adaptive-foreground.png',
      monochromeImage: './assets/brand/adaptive-monochrome.png',
      backgroundColor: '#0f2a1a',
    },
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/brand/favicon.png' },
  plugins: [
    ['expo-secure-store', { configureAndroidBackup: false }],
    './plugins/withBackup',
    './plugins/withOptionalHardware',
    // Without its native module the app draws with three.js.
    ...(HALVOREX_ARCORE === 'off' ? [] : ['./plugins/withArCore']),
    'expo-sqlite',
    // No language of the app runs from right to left, so a device in one that does must not mirror the screens.
    ['expo-localization', { supportsRTL: false }],
    'expo-sharing',
    ['expo-notifications', { defaultChannel: 'default', icon: './assets/brand/notification.png', color: '#0f2a1a' }],
    ['expo-audio', { enableBackgroundPlayback: false }],
    // Left to itself it adds a background service and has Gradle download codecs; the effects are plain WAV files.
    [
      'react-native-audio-api',
      { androidForegroundService: false, androidPermissions: [], disableFFmpeg: true, disableStaticExternalLibs: true },
    ],
    ['expo-local-authentication', {}],
    [
      'expo-location',
      {
        locationWhenInUsePermission: 'Halvorex shows your coordinates and finds true north with them.',
        isAndroidBackgroundLocationEnabled: true,
        isAndroidForegroundServiceEnabled: true,
      },
    ],
    [
      'expo-image-picker',
      { photosPermission: 'Halvorex adds the photos that you choose to your profile and replicas.' },
    ],
    ['expo-camera', { recordAudioAndroid: false }],
    // The app adds pictures to the gallery and reads none.
    ['expo-media-library', { granularPermissions: [] }],
    // Android shows a circle of 192 and cuts off what reaches beyond it.
    ['expo-splash-screen', { image: './assets/brand/logo.png', imageWidth: 192, backgroundColor: '#000000' }],
  ],
  extra: {
    apiBaseUrl: HALVOREX_API_URL,
    sentryDsn: HALVOREX_SENTRY_DSN,
    googleWebClientId: HALVOREX_GOOGLE_CLIENT_ID,
    build: HALVOREX_BUILD,
    relays: HALVOREX_RELAYS,
  },
};

export default config;
