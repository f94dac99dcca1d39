/*
 * Checks the crash path in two parts: the diagnostic code by itself, then a real crash inside
 * KalvioErrorBoundary with its card and its report. The first feeds errors and stacks to
 * formatSafeDiagnostic and compares whole strings. The second lets a component throw, replaces
 * fetch, and follows the user through two restarts.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { appConfig } from '@/core/appConfig';
import { formatSafeDiagnostic } from './diagnosticCode';
import { KalvioErrorBoundary } from './KalvioErrorBoundary';

describe('the diagnostic code', () => {
  // A row holds the case, what was thrown, the stack and the expected code. In the last row the
  // message is cut to 120 signs and the frame to 60, which is 'at ' and 57 letters.
  it.each<[string, unknown, string | undefined, string]>([
    [
      'leaves out who uses the app',
      new Error('anna.k+1@Mail.example  used\nbearer eyJ.abc-1 at kalvio://join/FAM-1 for "Anna Kowalska"'),
      undefined,
      'Error: [redacted] used Bearer [redacted] at [redacted] for "[redacted]"',
    ],
    [
      'leaves out what lets somebody in',
      new Error('No screen for /invite/FAM-1 nor /oauth-callback?code=1, but for /cabinet/1'),
      undefined,
      'Error: No screen for [redacted] nor [redacted] but for /cabinet/1',
    ],
    ['has a name alone', new TypeError(), 'no frame here', 'TypeError'],
    [
      'has the first frame',
      new RangeError('x'),
      'Error\n   at Today (https://kalvio.example/_expo/a.js:1:20)\n  at b',
      'RangeError: x · at Today (a.js:1:20)',
    ],
    ['takes whatever was thrown', undefined, undefined, 'Error'],
    [
      'is short',
      new Error('m'.repeat(300)),
      `at ${'f'.repeat(90)}`,
      `Error: ${'m'.repeat(120)} · at ${'f'.repeat(57)}`,
    ],
  ])('%s', (_case, error, stack, code) => {
    expect(formatSafeDiagnostic(error, stack)).toBe(code);
  });
});

/**
 * Read at each drawing of Screen, so the test can repair the component between two restarts.
 */
let isBroken = true;
function Screen() {
  if (isBroken) throw new Error('No dose for anna@mail.example');
  return <Text>Today</Text>;
}

describe('a crash while drawing', () => {
  const send = vi.fn<typeof fetch>();

  beforeEach(() => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    // The request fails, so the test also shows that a lost report leaves the card working.
    vi.stubGlobal('fetch', send.mockReset().mockRejectedValue(new Error('offline')));
  });
  afterEach(() => {
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
  });

  it('shows a way on and is reported each time, without an account', () => {
    render(
      <KalvioErrorBoundary>
        <Screen />
      </KalvioErrorBoundary>,
    );
    expect(screen.getByRole('main').textContent).toMatch(/Error: No dose for \[redacted\] · at Screen/);
    fireEvent.click(screen.getByRole('button'));
    // The first drawing and the restart both threw, and each sent one report.
    expect(send).toHaveBeenCalledTimes(2);
    const [url, request] = send.mock.calls[0];
    expect(url).toBe(`${appConfig.apiBaseUrl}/v1/telemetry/crash`);
    expect(request?.headers).toEqual({ 'Content-Type': 'application/json' });
    expect(JSON.parse(String(request?.body))).toEqual({
      diagnosticCode: expect.stringContaining('No dose for [redacted]'),
      screen: '',
      platform: 'android',
      appVersion: appConfig.appVersion,
    });

    // Must come before the press, which draws Screen again at once.
    isBroken = false;
    fireEvent.click(screen.getByRole('button'));
    expect(screen.getByText('Today')).toBeTruthy();
  });
});
