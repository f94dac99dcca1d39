import { expect, test } from 'vitest';
import {
  doseRule,
  FIGURE_RULES,
  type FigureRule,
  figureFault,
  isUnfinishedFigure,
  keeping,
  readFigure,
} from './typedFigures';

const { days, intervalHours, prnMinHours, stock, weight } = FIGURE_RULES;

test.each<[text: string, rule: FigureRule, figure: number]>([
  [' 1,25 ', doseRule('TABLET'), 1.25],
  ['1.125', doseRule('TABLET'), 1.125],
  ['0,250', doseRule('G'), 0.25],
  ['2,', doseRule('TABLET'), 2],
  ['62.5', doseRule('MCG'), 62.5],
  ['7,5', intervalHours, 7.5],
  ['0', stock, 0],
  ['4.850', weight, 4.85],
  ['4,856', weight, 4.856],
  ['0.25', doseRule('MG', 0.25), 0.25],
  ['0.333', doseRule('TABLET', 1 / 3), 1 / 3],
  ['72', keeping(intervalHours, 72), 72],
])('"%s" is taken as it stands', (text, rule, figure) => {
  expect(readFigure(text, rule)).toBe(figure);
  expect(figureFault(text, rule, 'en')).toBeNull();
});

test.each<[text: string, rule: FigureRule, fault: string]>([
  ['0.25', doseRule('MG', 100), 'Enter a dose from 0.5 to 5000 mg'],
  ['50000', doseRule('UNIT'), 'Enter a dose from 1 to 10000'],
  ['50,000', doseRule('UNIT'), 'Write thousands without a separator'],
  ['03', doseRule('ML'), 'Enter a dose from 0.1 to 1000 ml'],
  ['1/2', doseRule('TABLET'), 'Enter a dose from 0.125 to 20'],
  ['0.3125', doseRule('G'), 'Enter at most 3 decimal places'],
  ['0.25', prnMinHours, 'Enter a number from 0.5 to 24'],
  ['2,5', days, 'Enter a whole number from 1 to 3650'],
  ['0', days, 'Enter a whole number from 1 to 3650'],
  ['', stock, 'Enter a number, 0 or more'],
  ['-1', stock, 'Enter a number, 0 or more'],
  ['—', doseRule('MG', Number.NaN), 'Enter a dose'],
])('"%s" is refused, and the field says what it takes', (text, rule, fault) => {
  expect(readFigure(text, rule)).toBeNull();
  expect(figureFault(text, rule, 'en')).toContain(fault);
});

test('what may still become a possible figure is told from what cannot', () => {
  const unfinished = (rule: FigureRule) =>
    ['', '0', '0,', '0,2', '2', '9999'].filter((text) => isUnfinishedFigure(text, rule));
  expect(unfinished(doseRule('MG'))).toEqual(['', '0', '0,']);
  expect(unfinished(doseRule('MCG'))).toEqual(['', '2']);
  expect(unfinished(days)).toEqual(['']);
});
