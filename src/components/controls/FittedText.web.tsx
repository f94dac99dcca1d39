import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { FittedTextProps } from './FittedText';

/**
 * One line whose font shrinks until it fits. The browser's text cannot do that by itself: it is measured at full
 * size and then scaled, on the element itself, so that a resize draws nothing anew.
 */
export function FittedText({ minimumScale, style, ...rest }: FittedTextProps) {
  const text = useRef<Text>(null);
  const { fontSize = 14, letterSpacing = 0 } = StyleSheet.flatten(style) ?? {};

  const fit = () => {
    const node: unknown = text.current;
    if (!(node instanceof HTMLElement)) return;
    const scaleTo = (scale: number) => {
      node.style.fontSize = `${fontSize * scale}px`;
      node.style.letterSpacing = `${letterSpacing * scale}px`;
    };
    node.style.width = '';
    scaleTo(1);
    const { clientWidth, scrollWidth } = node;
    if (scrollWidth <= clientWidth) return;
    // Still asking for the full width, the box grows again as soon as there is room.
    node.style.width = `${scrollWidth}px`;
    scaleTo(Math.max(minimumScale, clientWidth / scrollWidth));
  };

  useLayoutEffect(fit);
  return <Text {...rest} ref={text} numberOfLines={1} onLayout={fit} style={style} />;
}
