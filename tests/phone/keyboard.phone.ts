import { expect, test } from '@jest/globals';
import { DeviceEventEmitter, StyleSheet } from 'react-native';
import { aSnapshot } from '../fixtures/smallFamily';
import { drawnViews } from './onScreen';
import { happen, openPhone, press, visit } from './openPhone';

/** React Native counts it from the upper edge of the phone's three buttons, which the keyboard covers as well. */
const REPORTED_HEIGHT = 300;
const BUTTONS_HEIGHT = 48;

const raiseKeyboard = () =>
  happen(() => DeviceEventEmitter.emit('keyboardDidShow', { endCoordinates: { height: REPORTED_HEIGHT } }));

const largestSpaceBelow = () =>
  Math.max(...drawnViews().map(({ props }) => Number(StyleSheet.flatten(props.style)?.paddingBottom) || 0));

test('forms and sheets stand above the keyboard, with their lowest row too', async () => {
  await openPhone({ at: '2025-03-03T12:00:00', family: aSnapshot() });
  await press('Send feedback');
  await raiseKeyboard();
  expect(largestSpaceBelow()).toBe(REPORTED_HEIGHT + BUTTONS_HEIGHT + 16);
  await press('Close');

  await visit('/cabinet/shopping');
  await press('Add item');
  await raiseKeyboard();
  expect(largestSpaceBelow()).toBe(REPORTED_HEIGHT + BUTTONS_HEIGHT);
});
