import {
  type KeyboardEvent,
  memo,
  type ReactNode,
  type SyntheticEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { useTheme } from '@/design/theme';
import { onBrowserBack } from '@/platform/browserBack';
import { softKeyboard } from '@/platform/keyboard';
import { pageMove } from '../forms/pageMove';
import { returnFocus } from './dialogFocus';
import type { ModalLayerProps } from './modalLayerProps';

const FADE_MS = 160;

const LAYER_CSS = `
.kalvio-layer {
  position: fixed; inset: 0; z-index: 9999; width: 100%; height: 100%; max-width: none; max-height: none;
  margin: 0; border: 0; padding: 0; overflow: hidden; background: transparent; outline: none;
  display: flex; flex-direction: column;
}
.kalvio-layer::backdrop { background: transparent; }`;

/**
 * A transparent layer above everything else, on which a sheet or a dialog is drawn. It is the browser's own modal
 * dialog: while it is open, nothing behind it can be reached, by pointer, keyboard or screen reader.
 */
export function ModalLayer({ visible, ...layer }: ModalLayerProps) {
  // It stays a little longer than it is wanted, to fade out.
  const [present, setPresent] = useState(visible);
  if (visible && !present) setPresent(true);
  return present && <DialogLayer {...layer} open={visible} onGone={() => setPresent(false)} />;
}

interface DialogLayerProps extends Omit<ModalLayerProps, 'visible' | 'coversStatusBar'> {
  open: boolean;
  onGone: () => void;
}

function DialogLayer({ open, label, onRequestClose, onGone, children }: DialogLayerProps) {
  const { reduceMotion } = useTheme().theme;
  const dialog = useRef<HTMLDialogElement>(null);
  const opener = useRef<Element>(null);
  const [filled, setFilled] = useState(false);
  const requestClose = useEffectEvent(onRequestClose);
  const gone = useEffectEvent(onGone);
  const fade = useEffectEvent((node: HTMLElement, opacity: number[]) =>
    // Missing where nothing is drawn, as in tests.
    reduceMotion ? undefined : node.animate?.({ opacity }, { duration: FADE_MS, fill: 'forwards' }),
  );

  useLayoutEffect(() => {
    const node = dialog.current;
    if (!open || !node) return;
    opener.current = document.activeElement;
    show(node);
    // A field that wants the focus from the start can have it only in an open dialog.
    setFilled(true);
    const fading = fade(node, [0, 1]);
    return () => fading?.cancel();
  }, [open]);

  // A phone's browser moves the page up to a field above the keyboard. The layer stays with what is seen.
  useLayoutEffect(() => {
    const node = dialog.current;
    if (!open || !node) return;
    const follow = () => {
      node.style.top = `${pageMove()}px`;
    };
    follow();
    window.visualViewport?.addEventListener('scroll', follow);
    const stopListening = softKeyboard.onHeightChange((height) => {
      follow();
      // A sheet that has got lower for the keyboard would hide its last fields below its own edge.
      if (height > 0)
        requestAnimationFrame(() => document.activeElement?.scrollIntoView({ block: 'nearest' }));
    });
    return () => {
      stopListening();
      window.visualViewport?.removeEventListener('scroll', follow);
    };
  }, [open]);

  // Closed after drawing, when the control that gets the focus back hears of it and can show its ring.
  useEffect(() => {
    const node = dialog.current;
    if (!open || !node) return;
    const stopListening = onBrowserBack(node, () => requestClose());
    return () => {
      stopListening();
      hide(node);
      returnFocus(node, opener.current);
    };
  }, [open]);

  useEffect(() => {
    if (open) return;
    const fading = dialog.current && fade(dialog.current, [1, 0]);
    if (!fading) {
      gone();
      return;
    }
    fading.addEventListener('finish', () => gone());
    return () => fading.cancel();
  }, [open]);

  const leaveOnEscape = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.nativeEvent.isComposing) return;
    event.preventDefault();
    event.stopPropagation();
    onRequestClose();
  };
  // The back gesture of a phone's browser.
  const leaveOnCancel = (event: SyntheticEvent) => {
    if (event.target !== event.currentTarget) return;
    event.preventDefault();
    onRequestClose();
  };
  // After an unheeded back gesture the browser closes the dialog by itself.
  const stayOpen = (event: SyntheticEvent<HTMLDialogElement>) => {
    if (!open || event.target !== event.currentTarget || event.currentTarget.open) return;
    show(event.currentTarget);
    onRequestClose();
  };

  return createPortal(
    <dialog
      ref={dialog}
      className="kalvio-layer"
      aria-label={label}
      tabIndex={-1}
      inert={!open}
      onKeyDown={leaveOnEscape}
      onCancel={leaveOnCancel}
      onClose={stayOpen}
    >
      <style href="kalvio-layer" precedence="default">
        {LAYER_CSS}
      </style>
      {filled && <WhileOpen open={open}>{children}</WhileOpen>}
    </dialog>,
    document.body,
  );
}

// jsdom knows dialogs, but can neither open nor close them.
function show(dialog: HTMLDialogElement): void {
  if (dialog.showModal) dialog.showModal();
  else dialog.open = true;
  dialog.focus();
}

function hide(dialog: HTMLDialogElement): void {
  if (dialog.close) dialog.close();
  else dialog.open = false;
}

/** Keeps showing what it showed last: what a caller draws for a closed sheet is often an empty one. */
const WhileOpen = memo(
  ({ children }: { open: boolean; children: ReactNode }) => children,
  (_shown, next) => !next.open,
);
