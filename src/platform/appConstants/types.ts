export interface AppConstants {
  /** Version of the installed build, such as "2.3.9". */
  appVersion: string | null;
  /** Version that over-the-air updates must match. */
  runtimeVersion: string | null;
  /** The build's own settings, as the app configuration gives them. */
  extra: Readonly<Record<string, unknown>>;
  /** "bare" and "standalone" are builds of this app; "storeClient" is the development sandbox host. */
  executionEnvironment: string | null;
  /** "expo" inside the development sandbox host. */
  appOwnership: string | null;
}
