import { beforeEach, expect, it } from 'vitest';
import { returnFocus } from './dialogFocus';

beforeEach(() => {
  document.body.innerHTML =
    '<button id="opener"></button><dialog id="a"><button></button></dialog><dialog id="b"><button></button></dialog>';
});

const dialog = (id: string) => document.querySelector<HTMLDialogElement>(`#${id}`)!;
const buttonIn = (id: string) => document.querySelector(`#${id} button`);

it('gives the focus to the first opener when a dialog was opened anew from within itself', () => {
  const opener = document.querySelector<HTMLElement>('#opener');
  returnFocus(dialog('a'), opener);
  opener?.blur();
  returnFocus(dialog('a'), buttonIn('a'));
  expect(document.activeElement).toBe(opener);
});

it('comes to an end when two dialogs have opened each other', () => {
  returnFocus(dialog('a'), buttonIn('b'));
  returnFocus(dialog('b'), buttonIn('a'));
  expect(document.activeElement).toBe(document.body);
});
