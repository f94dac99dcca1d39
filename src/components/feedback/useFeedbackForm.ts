/*
 * Holds the draft of a feedback message and sends it. Opening the form clears the old error and
 * offers the account's e-mail as contact; submitting checks the length, works out the reply
 * address and turns the answer into either the sent state or an error text. After closing, the
 * owner calls resetSoon.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { appConfig, buildSettings } from '@/core/appConfig';
import { useAppTranslation } from '@/core/useAppTranslation';
import type { ApiResult, FeedbackMessage } from '@/data/server/types';
import { feedbackContact } from './feedbackContact';

export const FEEDBACK_CATEGORIES = ['bug', 'idea', 'question', 'other'] as const;
export type FeedbackCategory = (typeof FEEDBACK_CATEGORIES)[number];

export const LONGEST_MESSAGE = 2000;
const SHORTEST_MESSAGE = 3;
const LONGEST_CONTACT = 160;
/** The dialog has faded out by then. */
const RESET_AFTER_CLOSE_MS = 200;

export type SendFeedback = (message: FeedbackMessage) => Promise<ApiResult<unknown>>;

interface FeedbackFormOptions {
  open: boolean;
  email: string | null;
  screen: string;
  send: SendFeedback;
}

/** What the form holds. It outlives the dialog: closing it loses no draft. */
export function useFeedbackForm({ open, email, screen, send }: FeedbackFormOptions) {
  const { t } = useAppTranslation('ui');
  const [category, setCategory] = useState<FeedbackCategory>('idea');
  const [message, setMessage] = useState('');
  const [contact, setContact] = useState('');
  const [sending, setSending] = useState(false);
  const [sent, setSent] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const resetTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(resetTimer.current), []);

  // An effect event reads the latest contact without making it a dependency. As a dependency, it
  // would refill the field as soon as someone emptied it.
  const prepare = useEffectEvent(() => {
    setError(null);
    if (email && !contact.trim()) setContact(email);
  });
  // Another e-mail while the form is open counts as opening it.
  useEffect(() => {
    if (open) prepare();
  }, [open, email]);

  // Spaces around the text do not count: " ok " has 2 letters and is too short.
  const isLongEnough = message.trim().length >= SHORTEST_MESSAGE;

  const handleSubmit = async () => {
    if (!isLongEnough) {
      setError(t('feedback.validationMinLength'));
      return;
    }
    setSending(true);
    setError(null);
    const handle = buildSettings.supportHandle;
    const replyTo = feedbackContact(contact, email);
    // A rejected promise becomes null, which keeps a failed connection apart from an answer that
    // reports a failure.
    const answer = await send({
      category,
      message: message.trim(),
      ...(replyTo && { contact: replyTo }),
      screen,
      platform: 'android',
      appVersion: appConfig.appVersion,
    }).catch(() => null);
    if (!answer) {
      setError(t('feedback.networkError', { handle }));
    } else if (answer.ok) {
      setSent(true);
      // Only the message is cleared; category and contact stay for the next one.
      setMessage('');
    } else {
      setError(answer.message || t('feedback.sendError', { handle }));
    }
    setSending(false);
  };

  return {
    category,
    setCategory,
    message,
    setMessage(text: string) {
      setMessage(text.slice(0, LONGEST_MESSAGE));
      setError(null);
    },
    contact,
    setContact: (text: string) => setContact(text.slice(0, LONGEST_CONTACT)),
    sending,
    sent,
    error,
    canSubmit: isLongEnough && !sending,
    handleSubmit,
    // Calling it again restarts the wait, so a single timer is pending at a time.
    resetSoon() {
      clearTimeout(resetTimer.current);
      resetTimer.current = setTimeout(() => {
        setSent(false);
        setError(null);
      }, RESET_AFTER_CLOSE_MS);
    },
  };
}

export type FeedbackForm = ReturnType<typeof useFeedbackForm>;
