/*
 * Checks which reply address results from the typed contact and the account's e-mail.
 */
import { expect, it } from 'vitest';
import { feedbackContact, reachableEmail } from './feedbackContact';

// The last two rows differ in whether the typed text contains the e-mail: if it does, it stands
// alone, otherwise it follows the e-mail in brackets.
it.each([
  ['', null, undefined],
  [' @anna ', null, '@anna'],
  ['', 'Anna@mail.example', 'Anna@mail.example'],
  ['anna@MAIL.example', 'Anna@mail.example', 'Anna@mail.example'],
  ['anna@mail.example, @anna', 'Anna@mail.example', 'anna@mail.example, @anna'],
  ['@anna', 'Anna@mail.example', 'Anna@mail.example (@anna)'],
])('"%s" typed by the owner of %s is answered at %s', (typed, email, contact) => {
  expect(feedbackContact(typed, email)).toBe(contact);
});

it('answers to no placeholder address', () => {
  expect(reachableEmail('me@local.invalid')).toBeNull();
  expect(reachableEmail(null)).toBeNull();
  expect(reachableEmail(' anna@mail.example ')).toBe('anna@mail.example');
});
