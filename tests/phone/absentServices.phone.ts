import { beforeAll, expect, test } from '@jest/globals';
import { aSnapshot } from '../fixtures/smallFamily';
import { texts } from './onScreen';
import { openPhone, visit } from './openPhone';

beforeAll(() => openPhone({ family: aSnapshot(), at: '2025-03-03T12:00:00' }));

test.each([
  ['/profile/reminders', /receives no push/, /Waiting|Google Play/],
  ['/system/states', /receives no over-the-air updates/, /Self-hosted/],
  ['/course/drafts', /on device/, /sync is active/],
])('%s says %s, and not %s', async (address, truth, promise) => {
  await visit(address);
  expect(texts().join('\n')).toMatch(truth);
  expect(texts().join('\n')).not.toMatch(promise);
});
