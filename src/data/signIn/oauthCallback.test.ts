import { describe, expect, it } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { isMatchingOAuthCallbackUrl, parseOAuthCallbackUrl } from './oauthCallback';

it.each([
  ['kalvio://auth/callback?code=1', true, true],
  ['KALVIO://AUTH/callback', true, true],
  ['https://kalvio.example/v1/auth/social/yandex/callback?code=1', true, false],
  ['https://kalvio.maker.example/v1/auth/social/vk/callback', false, true],
  ['vk00000000://vk-id.example/blank.html#code=1', false, true],
  ['VK51://vk.example/blank.html', false, true],
  ['vk51://vk.example/blank.html.evil', false, false],
  ['vk51://vk-id-example/blank.html', false, false],
  ['vk51://vk.example.evil/blank.html', false, false],
  ['vk://vk.example/blank.html', false, false],
  ['https://kalvio.example.evil/v1/auth/social/yandex/callback', false, false],
  ['https://evil.example/?next=kalvio://auth/callback', false, false],
  ['kalvio://intake/1', false, false],
])('%s returns from Yandex: %s, from VK: %s', (url, fromYandex, fromVk) => {
  expect(isMatchingOAuthCallbackUrl(url, 'yandex')).toBe(fromYandex);
  expect(isMatchingOAuthCallbackUrl(url, 'vk')).toBe(fromVk);
});

describe('a return', () => {
  const completed = {
    kind: 'completed',
    provider: 'vk',
    authorizationCode: 'c 1',
    codeVerifier: 'verifier',
    redirectUri: 'vk1://back',
    deviceId: '',
    state: 'mine',
  };
  const error = (message: string) => ({ kind: 'error', message });

  it.each([
    ['?code=+c%201+&state=mine', completed],
    ['#code=c+1&state=mine&device_id=d', { ...completed, deviceId: 'd' }],
    ['?code=c+1#code=other&state=mine', completed],
    ['?code=1&state=theirs', error('OAuth security check failed (state mismatch).')],
    ['?code=1', error('OAuth security check failed (state mismatch).')],
    ['?code=&state=mine&error_description=No', error('The provider did not return an authorization code.')],
    ['?code=1&state=mine&error=access_denied', { kind: 'cancelled' }],
    ['?error=server_error', error('OAuth error: server_error')],
    ['#error=server_error&error_description=Try+later', error('Try later')],
  ])('with %s', (parameters, result) => {
    syncI18nLocale('EN');
    const url = `vk1://vk.example/blank.html${parameters}`;
    expect(parseOAuthCallbackUrl(url, 'mine', 'vk', 'verifier', 'vk1://back')).toEqual(result);
  });

  it('that is no address', () => {
    const result = parseOAuthCallbackUrl('no address', '', 'vk', 'v', '');
    expect(result).toEqual(error('Could not parse the authentication provider response.'));
  });
});
