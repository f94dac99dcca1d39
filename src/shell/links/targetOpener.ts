import type { ImperativeRouter } from 'expo-router';
import { todayIso } from '@/core/dates';
import type { NotificationTarget } from '@/notifications/types';
import { inBackground } from '@/store/inBackground';
import type { StoreData } from '@/store/storeState';
import type { ShellServices } from '../shellServices';

const RELEASE_AFTER_MS = 60;
const OPENING_MS = 1800;
const TODAY_PATHS = ['/today', '/(tabs)/today'];

export type TargetRouter = Pick<ImperativeRouter, 'push' | 'setParams'>;

/**
 * Opens the screens that notifications and links lead to. One at a time waits until the app can show it:
 *
 * 1. the start has ended and its gate has led on;
 * 2. somebody uses the app, except for an update, which anybody may see;
 * 3. and has left the welcome screen, which would replace what lies above it.
 */
export function canOpenTarget(
  { kind }: NotificationTarget,
  { initialized, authMode }: Pick<StoreData, 'initialized' | 'authMode'>,
  pathname: string,
): boolean {
  if (!initialized || pathname === '/') return false;
  return kind === 'updates' || (authMode !== 'unauthenticated' && pathname !== '/welcome');
}

export function createTargetOpener({ getState, notifications }: ShellServices, router: TargetRouter) {
  let pathname = '/';
  let heldNotificationTarget: NotificationTarget | null = null;
  let releaseTimer: ReturnType<typeof setTimeout> | undefined;
  let openedAtMs = Number.NEGATIVE_INFINITY;

  function navigateToNotificationTarget(target: NotificationTarget): void {
    openedAtMs = Date.now();
    const { ts } = target;
    switch (target.kind) {
      case 'updates':
        inBackground(() => notifications.dismissUpdateNotifications());
        // The open screen looks again whenever the time changes.
        if (pathname === '/profile/updates') router.setParams({ ts });
        else router.push({ pathname: '/profile/updates', params: { ts } });
        break;
      case 'family_reminder':
        // Today may stand on another day, or on one member, whose dose would be marked.
        getState().setSelectedDate(todayIso());
        getState().setTodayQuickFilter('FOCUS');
        if (!TODAY_PATHS.includes(pathname)) router.push('/(tabs)/today');
        if (getState().authMode === 'authenticated') inBackground(() => getState().syncNow());
        break;
      case 'reminders':
        if (pathname !== '/profile/reminders') router.push('/profile/reminders');
        break;
      case 'intake':
        inBackground(() => notifications.dismissSlotNotifications(target.slotId));
        router.push({ pathname: '/intake/[id]', params: { id: target.slotId } });
        break;
      case 'care_event': {
        const { eventId } = target;
        inBackground(() =>
          notifications.dismissSlotNotifications(`care_${eventId}`, { medicationId: eventId }),
        );
        router.push({ pathname: '/care-event/[id]', params: { id: eventId } });
        break;
      }
    }
  }

  return {
    /** Opens the target now or as soon as it can be. A newer one takes the place of one that waits. */
    open(target: NotificationTarget): void {
      clearTimeout(releaseTimer);
      heldNotificationTarget = null;
      if (canOpenTarget(target, getState(), pathname)) navigateToNotificationTarget(target);
      else heldNotificationTarget = target;
    },

    /** To be called when the visible path or the user has changed. */
    surroundingsChanged(visiblePath: string): void {
      pathname = visiblePath;
      clearTimeout(releaseTimer);
      const target = heldNotificationTarget;
      if (!target || !canOpenTarget(target, getState(), pathname)) return;
      releaseTimer = setTimeout(() => {
        heldNotificationTarget = null;
        navigateToNotificationTarget(target);
      }, RELEASE_AFTER_MS);
    },

    /** To be called when something else from outside opens its screen: the visible path follows a moment later. */
    noteOpening(): void {
      openedAtMs = Date.now();
    },

    /** While a target waits or has just been opened, nothing else may open by itself. */
    isBusy: () => heldNotificationTarget !== null || Date.now() - openedAtMs < OPENING_MS,

    end: () => clearTimeout(releaseTimer),
  };
}

export type TargetOpener = ReturnType<typeof createTargetOpener>;
