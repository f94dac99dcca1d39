import { expect, it } from 'vitest';
import { appConfig } from '@/core/appConfig';
import { listDonationMethods } from './donationMethods';

it('puts first what people of the language can use, and takes the links of the account before those of the build', () => {
  const links = { cloudTipsUrl: '  ', boostyUrl: ' https://boosty.example/anna ' };
  const urls = [appConfig.cloudTipsUrl, 'https://boosty.example/anna'];
  expect(listDonationMethods(links, 'ru').map(({ url }) => url)).toEqual(urls);
  expect(listDonationMethods(links, 'kk').map(({ url }) => url)).toEqual(urls.toReversed());
});
