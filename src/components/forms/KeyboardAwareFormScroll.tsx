import { useEffect, useEffectEvent, useRef } from 'react';
import { ScrollView, type ScrollViewProps, type View } from 'react-native';
import { KeyboardFormContext } from '../controls/keyboardFormContext';
import { offsetThatShowsField } from './fieldVisibility';
import { assumedKeyboardHeight, dismissOnDrag } from './keyboardHabits';
import { pageMove } from './pageMove';
import { useKeyboardHeight } from './useKeyboardHeight';
import { useWindowHeight } from './useWindowHeight';

/** A field is checked as soon as the keyboard may be there, and again when it surely is. */
const CHECKS_AFTER_FOCUS_MS = [120, 340];
const CHECK_AFTER_CHANGE_MS = 80;

export interface KeyboardAwareFormScrollProps extends ScrollViewProps {
  /** Free space below the content. */
  extraBottomPadding?: number;
}

/** The scroll container of a form. It keeps the field that is being edited above the soft keyboard. */
export function KeyboardAwareFormScroll({
  children,
  contentContainerStyle,
  extraBottomPadding = 120,
  onScroll,
  ...scrollProps
}: KeyboardAwareFormScrollProps) {
  const keyboardHeight = useKeyboardHeight();
  const windowHeight = useWindowHeight(keyboardHeight);
  const scroll = useRef<ScrollView>(null);
  const offset = useRef(0);
  const top = useRef(0);
  const lastField = useRef<View>(null);
  const pendingChecks = useRef(new Set<ReturnType<typeof setTimeout>>());

  const check = (field: View | null, reportedHeight: number) => {
    field?.measureInWindow((_x, y, _width, height) => {
      const moved = pageMove();
      const target = offsetThatShowsField({
        y: y - moved,
        height,
        formTop: Math.max(0, top.current - moved),
        windowHeight,
        keyboardHeight: reportedHeight > 0 ? reportedHeight : assumedKeyboardHeight(windowHeight),
        scrollOffset: offset.current,
      });
      if (target !== null) scroll.current?.scrollTo({ y: target, animated: true });
    });
  };

  const ensureVisible = (field: View | null) => {
    lastField.current = field;
    for (const delay of CHECKS_AFTER_FOCUS_MS) {
      const timer = setTimeout(() => {
        pendingChecks.current.delete(timer);
        check(field, keyboardHeight);
      }, delay);
      pendingChecks.current.add(timer);
    }
  };

  useEffect(() => {
    const pending = pendingChecks.current;
    return () => {
      for (const timer of pending) clearTimeout(timer);
      pending.clear();
    };
  }, []);

  // Another window height moves the keyboard as well.
  const checkLastField = useEffectEvent(() => check(lastField.current, keyboardHeight));
  useEffect(() => {
    if (keyboardHeight <= 0 || !lastField.current) return;
    const timer = setTimeout(() => checkLastField(), CHECK_AFTER_CHANGE_MS);
    return () => clearTimeout(timer);
  }, [keyboardHeight, windowHeight]);

  return (
    <KeyboardFormContext value={{ ensureVisible }}>
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        {...dismissOnDrag}
        contentContainerStyle={[
          contentContainerStyle,
          { paddingBottom: Math.max(0, keyboardHeight) + extraBottomPadding },
        ]}
        onLayout={({ nativeEvent }) => {
          top.current = nativeEvent.layout.y;
        }}
        onScroll={(event) => {
          offset.current = event.nativeEvent.contentOffset.y;
          onScroll?.(event);
        }}
        {...scrollProps}
      >
        {children}
      </ScrollView>
    </KeyboardFormContext>
  );
}
