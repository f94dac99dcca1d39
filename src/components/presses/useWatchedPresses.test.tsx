import { createEvent, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { type ReactElement, useState } from 'react';
import { Text } from 'react-native';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { Button } from '../controls/Button';
import { IconButton } from '../controls/IconButton';
import { PressArea } from '../controls/PressArea';
import { ToggleSwitch } from '../controls/ToggleSwitch';
import { forgetPress } from './pressOnce';
import { useWatchedPresses } from './useWatchedPresses';

beforeEach(() => {
  renderHook(useWatchedPresses);
  forgetPress();
  onPress.mockClear();
});

const onPress = vi.fn();

function Row() {
  const [isThere, setIsThere] = useState(true);
  return (
    <PressArea key={String(isThere)} onPress={isThere ? () => setIsThere(false) : onPress}>
      <Text>Delete</Text>
    </PressArea>
  );
}

it.each<[string, ReactElement, number]>([
  ['a button', <Button key="" label="Pause" onPress={onPress} />, 1],
  ['an icon', <IconButton key="" icon="sys-delete" accessibilityLabel="Delete" onPress={onPress} />, 1],
  [
    'a row',
    <PressArea key="" onPress={onPress}>
      <Text>Melody</Text>
    </PressArea>,
    1,
  ],
  ['a stepper', <Button key="" repeatable label="+" onPress={onPress} />, 5],
  ['a switch', <ToggleSwitch key="" label="Sound" value={false} onValueChange={onPress} />, 1],
  ['what took the place of the row pressed', <Row key="" />, 0],
])('five fast presses on %s', (_, control, expected) => {
  render(control);
  for (const detail of [1, 2, 3, 4, 5]) {
    fireEvent.click(screen.queryByRole('switch') ?? screen.getByRole('button'), { detail });
  }
  expect(onPress).toHaveBeenCalledTimes(expected);
});

it('small things that stand close together are each pressed, however fast', () => {
  render(
    <>
      <Button label="Monday" onPress={onPress} />
      <Button label="Tuesday" onPress={onPress} />
    </>,
  );
  const days = screen.getAllByRole('button');
  Object.assign(document, { elementFromPoint: () => days[0] });
  onTestFinished(() => void Reflect.deleteProperty(document, 'elementFromPoint'));
  for (const [index, day] of days.entries()) fireEvent.click(day, { detail: 1, clientX: index * 20 });
  expect(onPress).toHaveBeenCalledTimes(2);
});

it('a mouse whose double clicks may take seconds goes on step by step', () => {
  render(<Button label="Next" onPress={onPress} />);
  const button = screen.getByRole('button');
  for (const detail of [1, 2, 3]) {
    const click = createEvent.click(button, { detail });
    fireEvent(button, Object.defineProperty(click, 'timeStamp', { value: detail * 2000 }));
  }
  expect(onPress).toHaveBeenCalledTimes(3);
});

it('the keys Enter, Tab and Enter press two buttons', () => {
  render(
    <>
      <Button label="Add" onPress={onPress} />
      <Button label="Save" onPress={onPress} />
    </>,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Add' }));
  fireEvent.keyDown(window, { key: 'Tab' });
  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  expect(onPress).toHaveBeenCalledTimes(2);
});
