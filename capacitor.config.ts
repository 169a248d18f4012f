import type { CapacitorConfig } from '@capacitor/cli';

/** Each club publishes its own application. `npx cap add` copies the id and the name into the native project. */
const config: CapacitorConfig = {
  appId: process.env['APP_ID'] ?? 'example.club.app',
  appName: process.env['APP_NAME'] ?? 'Club',
  webDir: 'dist/phone/browser',
  // By default a debug build writes every bridge call to the device's log, push tokens and documents included.
  loggingBehavior: 'none',
  plugins: {
    // The application hides the splash once it has the club's theme; this is the limit for a slow connection.
    SplashScreen: { launchShowDuration: 5000, backgroundColor: '#f4f5f7' },
    // Without these, a message that arrives while the application is open would not be shown.
    PushNotifications: { presentationOptions: ['alert', 'badge', 'sound'] },
    SystemBars: { insetsHandling: 'native', initialViewportFitValueHint: 'cover' },
  },
};

export default config;
