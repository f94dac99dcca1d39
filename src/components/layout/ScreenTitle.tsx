import { type StyleProp, Text, type TextStyle } from 'react-native';
import { FittedText } from '../controls/FittedText';

interface ScreenTitleProps {
  title: string;
  /** Goes on in a second line, as between large letters, where it would else shrink to one. */
  wraps: boolean;
  minimumScale: number;
  style: StyleProp<TextStyle>;
}

export function ScreenTitle({ title, wraps, minimumScale, style }: ScreenTitleProps) {
  const heading = { role: 'heading', 'aria-level': 1, style } as const;
  return wraps ? (
    <Text {...heading}>{title}</Text>
  ) : (
    <FittedText {...heading} minimumScale={minimumScale}>
      {title}
    </FittedText>
  );
}
