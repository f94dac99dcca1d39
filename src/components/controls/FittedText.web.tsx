import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { FittedTextProps } from './FittedText';

/**
 * One line whose font shrinks until it fits. The browser's text cannot do that by itself: it is measured at full
 * size and then scaled, on the element itself, so that a resize draws nothing anew. Most texts fit, and a text that
 * fits is only read: writing a style before each measurement would lay out the whole page once for every text.
 */
export function FittedText({ minimumScale, style, ...rest }: FittedTextProps) {
  const text = useRef<Text>(null);
  const isScaled = useRef(false);
  const { fontSize = 14, letterSpacing = 0 } = StyleSheet.flatten(style) ?? {};

  const fit = () => {
    const node: unknown = text.current;
    if (!(node instanceof HTMLElement)) return;
    const scaleTo = (scale: number) => {
      node.style.fontSize = `${fontSize * scale}px`;
      node.style.letterSpacing = `${letterSpacing * scale}px`;
    };
    if (isScaled.current) {
      node.style.width = '';
      scaleTo(1);
      isScaled.current = false;
    }
    const room = node.getBoundingClientRect().width;
    // On a screen that is hidden nothing can be measured; it is laid out when it comes back.
    if (room === 0) return;
    const needed = widthOfText(node);
    if (needed <= room) return;
    // Still asking for the full width, the box grows again as soon as there is room.
    node.style.width = `${needed}px`;
    isScaled.current = true;
    scaleTo(Math.max(minimumScale, room / needed));
  };

  useLayoutEffect(fit);
  return <Text {...rest} ref={text} numberOfLines={1} onLayout={fit} style={style} />;
}

/** To the fraction: `scrollWidth` is rounded, and a text that is half a pixel too wide already loses its last letters. */
function widthOfText(node: HTMLElement): number {
  const range = document.createRange();
  range.selectNodeContents(node);
  return range.getBoundingClientRect().width;
}
