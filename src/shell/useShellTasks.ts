import { router } from 'expo-router';
import { useDeferredValue, useEffect, useState } from 'react';
import { syncI18nLocale } from '@/core/texts';
import { type ThemePreference, useTheme } from '@/design/theme';
import { linking } from '@/platform/linking';
import { declareLanguage } from '@/platform/locale';
import { keepStoredData } from '@/platform/offline';
import { followTimeZone } from '@/platform/timeZone';
import { inBackground } from '@/store/inBackground';
import { useKalvioStore } from '@/store/useKalvioStore';
import { createNativeIntakes } from './intakes/nativeIntakes';
import { createIncoming } from './links/incoming';
import type { StartLink } from './links/startLink';
import { createTargetOpener } from './links/targetOpener';
import { endStartSplash } from './navigation/lazyScreen';
import { appServices } from './shellServices';
import { startKeepingOffline } from './tasks/keepOffline';
import { onForeground } from './tasks/onForeground';
import { createPermissionsSetup } from './tasks/permissionsSetup';
import { startPushRegistration } from './tasks/pushRegistration';
import { createUpkeep } from './tasks/upkeep';

/** Where a start passes through that leads on to the screen of a link. */
const WAY_TO_LINK = ['/', '/today'];
/** A link's screen follows Today in a moment. One that has not come by then never will. */
const LONGEST_STOP_ON_TODAY_MS = 2000;

const PREFERENCE_BY_MODE: Readonly<Record<string, ThemePreference>> = { LIGHT: 'light', DARK: 'dark' };

/** What the tasks remember between their runs. It starts afresh with each mount of the shell. */
function createTasks() {
  const opener = createTargetOpener(appServices, router);
  return {
    opener,
    incoming: createIncoming(appServices, opener, router),
    intakes: createNativeIntakes(appServices),
    permissionsSetup: createPermissionsSetup(appServices, opener, router),
    upkeep: createUpkeep(appServices),
  };
}

/**
 * Ties the store to the device for as long as the app runs. The order counts: the tasks start in it, and those
 * that answer to a return to the app answer in it. Each starts anew when one of its inputs changes, and releases
 * first what it had set up. Tells whether a start is still on its way to the screen of a link.
 */
export function useShellTasks(pathname: string, startLink: StartLink): boolean {
  const [{ opener, incoming, intakes, permissionsSetup, upkeep }] = useState(createTasks);
  const [isLeadingOn, setIsLeadingOn] = useState(false);
  const { setPreference } = useTheme();
  // Deferred, so that the first screen is drawn before the tasks take their time.
  const initialized = useDeferredValue(useKalvioStore((state) => state.initialized));
  const authMode = useKalvioStore((state) => state.authMode);
  const themeMode = useKalvioStore((state) => state.snapshot.themeMode);
  const language = useKalvioStore((state) => state.snapshot.language);
  const isUsed = initialized && authMode !== 'unauthenticated';
  const isSignedIn = initialized && authMode === 'authenticated';
  const { notifications, getState } = appServices;

  useEffect(() => {
    const follow = () => inBackground(followTimeZone);
    follow();
    return onForeground(follow);
  }, []);
  useEffect(() => (isUsed ? intakes.startEvents() : undefined), [isUsed, authMode]);
  useEffect(() => (isUsed ? intakes.startDueCheck() : undefined), [isUsed, authMode]);
  useEffect(() => (isSignedIn ? startPushRegistration(appServices) : undefined), [isSignedIn]);
  useEffect(() => {
    if (!isUsed) return;
    const refresh = () => inBackground(() => getState().refreshPermissionsHealth());
    refresh();
    return onForeground(refresh);
  }, [isUsed, authMode]);
  useEffect(() => notifications.setForegroundNotificationContext({ pathname }), [pathname]);
  useEffect(() => upkeep.start(), [authMode]);
  useEffect(() => notifications.subscribeNotificationTap(incoming.handleTap), []);
  useEffect(() => {
    opener.surroundingsChanged(pathname);
    permissionsSetup.maybeOpenPermissionsSetup(pathname);
  }, [initialized, authMode, pathname]);
  useEffect(() => opener.end, []);
  useEffect(() => setPreference(PREFERENCE_BY_MODE[themeMode] ?? 'system'), [themeMode]);
  useEffect(() => declareLanguage(syncI18nLocale(language)), [language]);
  useEffect(() => {
    if (!WAY_TO_LINK.includes(pathname)) setIsLeadingOn(false);
  }, [pathname]);
  useEffect(() => {
    if (!isLeadingOn || !initialized || pathname !== '/today') return;
    const timer = setTimeout(() => setIsLeadingOn(false), LONGEST_STOP_ON_TODAY_MS);
    return () => clearTimeout(timer);
  }, [isLeadingOn, initialized, pathname]);
  useEffect(() => {
    setIsLeadingOn(startLink.take(incoming.handleUrl, pathname));
    return linking.onUrl(incoming.handleUrl);
  }, []);
  useEffect(() => {
    if (initialized && !isLeadingOn) endStartSplash();
  }, [initialized, isLeadingOn]);
  useEffect(() => (initialized ? startKeepingOffline() : undefined), [initialized]);
  useEffect(() => {
    if (isUsed) inBackground(keepStoredData);
  }, [isUsed]);
  return isLeadingOn;
}
