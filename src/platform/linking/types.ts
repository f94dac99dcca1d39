export interface Linking {
  /** The link that opened the app, if one did. It counts once, also when the phone restores the app with it. */
  getInitialUrl(): Promise<string | null>;
  /** Links that reach the running app, until the returned function is called. */
  onUrl(listener: (url: string) => void): () => void;
  /** Hands the address to the system; fails when nothing opens it. */
  open(url: string): Promise<void>;
  /**
   * Resolves when the user closes the in-app browser, where the system tells it; fails when it cannot be opened.
   * The page's answer comes back as a link. The address may follow: Safari opens a window only in the press itself.
   */
  openInAppBrowser(url: Promise<string>): Promise<void>;
  /**
   * The in-app browser is a window beside the app, not a page above it. It may stay open while the user is in the
   * app, its closing is always told, and no link comes back from any other browser.
   */
  readonly isBrowserBesideApp: boolean;
  /** Ends a sign-in session that a former run of the app left open. */
  completePendingBrowserSession(): void;
}
