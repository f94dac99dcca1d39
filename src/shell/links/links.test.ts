import { expect, it } from 'vitest';
import { buildSettings } from '@/core/appConfig';
import { redirectSystemPath } from './redirectSystemPath';
import { routeSystemLink } from './systemLinks';

it.each([
  ['', ''],
  ['kalvio://intake/slot_1', 'kalvio://intake/slot_1'],
  ['https://kalvio.example/AUTH/Callback?code=1', null],
  [`VK${buildSettings.vkClientId}://vk.example/blank`, null],
  ['https://kalvio.example/Join/fam-12ab', '/invite/FAM-12AB'],
  ['https://kalvio.example/join/old?token=fam-new', '/invite/FAM-NEW'],
  ['kalvio://family/join?token=a%2Fb%3Fc', '/invite/A%2FB%3FC'],
])('stands %s for the path %s', (path, opened) => {
  expect(redirectSystemPath({ path })).toBe(opened);
});

it.each([
  ['kalvio://cabinet/m1', 'kalvio://cabinet/m1', 'kalvio://cabinet/m1'],
  ['https://kalvio.example/app/intake/slot_1', '/', null],
  ['https://kalvio.example/join/FAM-1', '/', null],
  ['https://kalvio.example/v1/auth/social/vk', '/', null],
])('of %s the navigation opens %s at the start and %s while running', (path, atStart, running) => {
  expect(routeSystemLink({ path, initial: true })).toBe(atStart);
  expect(routeSystemLink({ path, initial: false })).toBe(running);
});
