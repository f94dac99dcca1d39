export interface Linking {
  /** The link that opened the app, if one did. */
  getInitialUrl(): Promise<string | null>;
  /** Links that reach the running app, until the returned function is called. */
  onUrl(listener: (url: string) => void): () => void;
  /** Hands the address to the system; fails when nothing opens it. */
  open(url: string): Promise<void>;
  /**
   * Resolves when the user closes the in-app browser, where the system tells it; fails when it cannot be opened.
   * The page's answer comes back as a link.
   */
  openInAppBrowser(url: string): Promise<void>;
  /** Ends a sign-in session that a former run of the app left open. */
  completePendingBrowserSession(): void;
}
