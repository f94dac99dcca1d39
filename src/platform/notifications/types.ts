/** A sound file's name, "default" for the system's own sound, or null for none. */
export type NotificationSound = string | null;

export interface NotificationChannel {
  id: string;
  name: string;
  importance: 'default' | 'high' | 'max';
  sound: NotificationSound;
  /** Milliseconds of waiting and vibrating in turn, or null for no vibration. */
  vibrationPattern: readonly number[] | null;
  lightColor: string;
  /** Shown in full on the lock screen, instead of as the user has set it. */
  showOnLockScreen: boolean;
}

export interface NotificationToPost {
  /** Replaces a notification of the same identifier; without one the service makes it up. */
  identifier?: string;
  title: string;
  body: string;
  data: Readonly<Record<string, unknown>>;
  sound: NotificationSound;
  /** That of its channel. Android hushes a notification with neither sound nor pattern: it does not even pop up. */
  vibrationPattern: NotificationChannel['vibrationPattern'];
  channelId: string;
  /** When it appears, in epoch milliseconds. Without it, or once that has passed: at once. */
  atMs?: number;
  /** Removed when tapped. */
  autoDismiss?: boolean;
}

export interface PostedNotification {
  identifier: string;
  title: string | null;
  body: string | null;
  /** Null when the notification carries no object. */
  data: Readonly<Record<string, unknown>> | null;
  channelId: string | null;
  /** Epoch milliseconds, or null when the service gives none. */
  dateMs: number | null;
}

export interface NotificationTap {
  actionIdentifier: string;
  notification: PostedNotification;
}

/** The system's local notifications. Their permission is read and asked for through `permissions`. */
export interface Notifications {
  /** How many notifications of one app the system shows. It drops every further one without a sound. */
  readonly mostShown: number;
  /** Creates a channel, or declares it again with its new name. */
  setChannel(channel: NotificationChannel): Promise<void>;
  post(notification: NotificationToPost): Promise<void>;
  /**
   * The identifiers of all that was posted for later and has not appeared. It is no proof that it will: after a forced
   * stop Android still lists what it has dropped.
   */
  getScheduled(): Promise<string[]>;
  cancelScheduled(identifier: string): Promise<void>;
  cancelAllScheduled(): Promise<void>;
  dismiss(identifier: string): Promise<void>;
  /** What the system still shows. */
  getPresented(): Promise<PostedNotification[]>;
  /** Decides for each notification that arrives while the app runs whether it is shown, with banner, list entry and sound. */
  setPresentationRule(shouldPresent: (notification: PostedNotification) => boolean): void;
  onReceived(listener: (notification: PostedNotification) => void): () => void;
  onTap(listener: (tap: NotificationTap) => void): () => void;
  /** The tap that opened the app, until it is cleared: also when the phone restores the app with it. */
  getLaunchTap(): Promise<NotificationTap | null>;
  clearLaunchTap(): Promise<void>;
  /** The identifier under which the service lists a notification that another module posted under this integer id. */
  toForeignId(id: number): string;
  getDevicePushToken(): Promise<string | null>;
  onPushTokenChange(listener: (token: string) => void): () => void;
}
