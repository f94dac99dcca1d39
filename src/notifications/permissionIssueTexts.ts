import type { TextKey } from '@/core/textKeys';
import { tCore } from '@/core/texts';
import { isFamilyChannel, isUpdatesChannel } from './targets';
import type { PermissionIssue } from './types';

type Language = string | null | undefined;

/** What the texts of an issue depend on. Issues of older versions don't say whether the app may ask again. */
export type IssueFacts = Pick<
  PermissionIssue,
  'key' | 'revoked' | 'resetAfterUpdate' | 'canAskAgain' | 'channelId'
> &
  Partial<Pick<PermissionIssue, 'actionLabelEn'>>;

export interface LocalizedPermissionIssue {
  title: string;
  message: string;
  actionLabel: string;
}

type IssueText =
  TextKey<'safety'> extends infer Key
    ? Key extends `permissions.issues.${infer Name}`
      ? Name
      : never
    : never;

/** Gives null for a permission that this version does not know. */
export function getLocalizedPermissionIssue(
  issue: IssueFacts,
  language?: Language,
): LocalizedPermissionIssue | null {
  const { key, revoked, resetAfterUpdate, canAskAgain, actionLabelEn } = issue;
  const lng = language ?? undefined;
  const say = (name: IssueText) => tCore(`permissions.issues.${name}`, { ns: 'safety', lng });
  const revokedOrDisabled = revoked ? 'titleRevoked' : 'titleDisabled';

  switch (key) {
    case 'notifications': {
      const message = revoked ? 'messageRevoked' : 'messageDisabled';
      const mayAsk = canAskAgain ?? actionLabelEn === 'Allow';
      return {
        title: say(`notifications.${revokedOrDisabled}`),
        message: say(`notifications.${resetAfterUpdate ? 'messageResetAfterUpdate' : message}`),
        actionLabel: say(`notifications.${mayAsk ? 'actionAllow' : 'actionSettings'}`),
      };
    }
    case 'notificationChannels':
      return {
        title: tCore('permissions.issues.notificationChannels.title', {
          ns: 'safety',
          lng,
          channel: formatDisabledChannelNameLocalized(issue.channelId ?? '', language),
        }),
        message: say('notificationChannels.message'),
        actionLabel: say('notificationChannels.action'),
      };
    case 'fullScreenIntent':
      return {
        title: say(`fullScreenIntent.${resetAfterUpdate ? 'titleResetAfterUpdate' : revokedOrDisabled}`),
        message: say(`fullScreenIntent.${resetAfterUpdate ? 'messageResetAfterUpdate' : 'messageDefault'}`),
        actionLabel: say('fullScreenIntent.action'),
      };
    case 'exactAlarms':
    case 'batteryOptimization':
      return {
        title: say(`${key}.${revokedOrDisabled}`),
        message: say(`${key}.message`),
        actionLabel: say(`${key}.action`),
      };
    case 'camera': {
      const mayAsk = canAskAgain ?? actionLabelEn === 'Allow camera';
      return {
        title: say('camera.title'),
        message: say('camera.message'),
        actionLabel: say(`camera.${mayAsk ? 'actionAllow' : 'actionSettings'}`),
      };
    }
    case 'installPackages':
      return {
        title: say('installPackages.title'),
        message: say('installPackages.message'),
        actionLabel: say('installPackages.action'),
      };
    default:
      return null;
  }
}

/** Names a muted channel as the system's settings do; each sound has channels of its own. */
export function formatDisabledChannelNameLocalized(channelId: string, language?: Language): string {
  const name = isFamilyChannel(channelId) ? 'family' : isUpdatesChannel(channelId) ? 'updates' : 'intake';
  return tCore(`permissions.channels.${name}`, { ns: 'safety', lng: language ?? undefined });
}

export function formatDisabledChannelName(channelId: string): { ru: string; en: string } {
  return {
    ru: formatDisabledChannelNameLocalized(channelId, 'ru'),
    en: formatDisabledChannelNameLocalized(channelId, 'en'),
  };
}
