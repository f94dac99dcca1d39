/*
 * Drives the whole feedback flow from the floating button to the form in its dialog, with only the
 * sending mocked. A small host component holds the open state, as the overlay leaves that to its
 * parent. The tests follow what is sent, what remains after a failure, and whose draft survives a
 * change of writer.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { syncI18nLocale } from '@/core/texts';
import { PhoneWindow } from '@/design/testing/PhoneWindow';
import { FeedbackFabOverlay } from './FeedbackFabOverlay';
import type { SendFeedback } from './useFeedbackForm';

// The helper is imported inside the factory, because Vitest moves this call above the imports of
// the file.
vi.mock('react-native-reanimated/lib/module/ReanimatedModule/js-reanimated/webUtils.web.js', async () =>
  (await import('@/design/testing/animatedStyles')).loadWebUtils(),
);

beforeEach(() => {
  syncI18nLocale('en');
  // Only timeouts stand still; promises go on, so awaiting a press still works.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(() => void vi.useRealTimers());

const send = vi.fn<SendFeedback>();
// Clears recorded calls as well as the failures that a test has set up, and goes back to success.
beforeEach(() => void send.mockReset().mockResolvedValue({ ok: true, data: null, status: 200 }));

interface Writer {
  writerId: string | null;
  email?: string;
}

/**
 * Writer and address are props, so a new render can change the user while the overlay stays
 * mounted.
 */
function App({ writerId, email }: Writer) {
  const [open, setOpen] = useState(false);
  return (
    <PhoneWindow>
      <FeedbackFabOverlay
        currentScreen="/cabinet"
        buttonVisible
        open={open}
        onOpenChange={setOpen}
        writerId={writerId}
        accountEmail={email}
        onSend={send}
        onToast={() => {}}
      />
    </PhoneWindow>
  );
}

const get = (id: string) => screen.getByTestId<HTMLInputElement>(`feedback-${id}`);
const type = (id: string, text: string) => fireEvent.change(get(id), { target: { value: text } });
/**
 * The asynchronous `act` also lets the updates through that follow a settled promise, such as the
 * answer to a sent message.
 */
const press = async (id: string) => {
  await act(async () => void fireEvent.click(get(id)));
};
const anna = { writerId: 'u1', email: 'anna@mail.example' };

describe('the feedback form', () => {
  it('sends a message of at least three letters, once, and thanks', async () => {
    render(<App {...anna} />);
    await press('fab-btn');
    expect(get('contact-input').value).toBe('anna@mail.example');
    // Without its spaces this has two letters, one too few.
    type('message-input', '  ab ');
    await press('submit-btn');
    expect(send).not.toHaveBeenCalled();

    // One space and 2,500 letters are cut to 2,000 characters. The space is trimmed on sending,
    // which leaves the 1,999 letters expected below.
    type('message-input', ` ${'x'.repeat(2500)}`);
    expect(screen.getByText('2000/2000')).toBeTruthy();
    type('contact-input', '@anna');
    await press('cat-bug');
    // Not awaited, so that the second press arrives while the first message is still on its way.
    fireEvent.click(get('submit-btn'));
    await press('submit-btn');
    expect(send.mock.calls).toEqual([
      [
        {
          category: 'bug',
          message: 'x'.repeat(1999),
          contact: 'anna@mail.example (@anna)',
          screen: '/cabinet',
          platform: 'android',
          appVersion: expect.any(String),
        },
      ],
    ]);
    await press('done-btn');
    // Lets the delayed reset after closing run. It empties the message but keeps the contact that
    // was typed.
    act(() => void vi.advanceTimersByTime(200));
    await press('fab-btn');
    expect(get('message-input').value).toBe('');
    expect(get('contact-input').value).toBe('@anna');
  });

  it('keeps the message when it could not be sent', async () => {
    render(<App writerId={null} />);
    await press('fab-btn');
    type('message-input', 'Hello');
    // A failure comes in two forms, an answer that is not `ok` and a rejected promise, and each
    // has a text of its own.
    send.mockResolvedValue({ ok: false, kind: 'network', message: '' });
    await press('submit-btn');
    expect(screen.getByRole('alert').textContent).toContain('Could not send');
    send.mockRejectedValue(new Error('gone'));
    await press('submit-btn');
    expect(screen.getByRole('alert').textContent).toContain('Network error');
    // With no account address and nothing typed, the key is left out instead of being sent empty.
    expect(send.mock.calls[0][0]).not.toHaveProperty('contact');
    expect(get('message-input').value).toBe('Hello');
  });

  // Each case lists who comes after Anna, then the message expected when the form is opened again.
  it.each<[string, Writer[], string]>([
    ['is empty after a sign-out', [{ writerId: null }], ''],
    ['is empty when another user signs in', [{ writerId: 'u2', email: 'bob@mail.example' }], ''],
    ['stays when the same user signs in again', [anna], 'Draft of Anna'],
  ])('%s', async (_case, writers, message) => {
    const { rerender } = render(<App {...anna} />);
    await press('fab-btn');
    type('message-input', 'Draft of Anna');
    await press('close-btn');
    // No timer is advanced here, so an empty form comes from the change of writer: another id
    // gives the form a new key and mounts it afresh. Anna's own id changes nothing, and her draft
    // stays.
    for (const writer of writers) rerender(<App {...writer} />);
    await press('fab-btn');
    expect(get('message-input').value).toBe(message);
    // The contact starts from the address of the last writer, or empty without one.
    expect(get('contact-input').value).toBe(writers.at(-1)?.email ?? '');
  });
});
