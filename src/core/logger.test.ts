/*
 * Pins the exact output of the masking patterns, then checks through console spies that the logger
 * applies them and drops informational lines.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { logger, redactPii } from './logger';

afterEach(() => {
  vi.restoreAllMocks();
});

// A match runs from the secret's name through the opening quote of its value, so that quote is
// lost while the closing one stays. An empty quoted value fits none of the pattern's alternatives
// and is left alone.
it.each([
  ['mail to anna.k+home@mail.example.com, now', 'mail to a***@mail.example.com, now'],
  ['authorization: bearer  abc.DEF-1_2', 'authorization: Bearer [REDACTED]'],
  ['password = hunter2 next', 'password=[REDACTED] next'],
  ['newPassword:hunter2,', 'newPassword=[REDACTED],'],
  ['{"refreshToken": "r-1","id":7}', '{"refreshToken=[REDACTED]","id":7}'],
  ['{"password":"two words, a \\" and }","id":7}', '{"password=[REDACTED]","id":7}'],
  ['secret: \'it is "here" now\' end', "secret=[REDACTED]' end"],
  ['secret="never closed, and on it goes', 'secret=[REDACTED]'],
  ['password="", code 401', 'password="", code 401'],
  ['The disk is full (code 13)', 'The disk is full (code 13)'],
])('masks %j', (text, masked) => {
  expect(redactPii(text)).toBe(masked);
});

it('writes tagged, masked warnings and errors, and nothing else', () => {
  // The expected lists below follow this order of levels: the first two stay empty.
  const written = (['log', 'info', 'warn', 'error'] as const).map((level) =>
    vi.spyOn(console, level).mockImplementation(() => {}),
  );
  logger.info('Sync', 'started');
  logger.warn('Storage', 'secret=1');
  logger.error('Sync', 'failed for anna@mail.example');
  expect(written.map((spy) => spy.mock.calls.flat())).toEqual([
    [],
    [],
    ['[Kalvio:Storage] secret=[REDACTED]'],
    ['[Kalvio:Sync] failed for a***@mail.example'],
  ]);
});
