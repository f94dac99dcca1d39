import { Text, type TextProps } from 'react-native';

export interface FittedTextProps extends TextProps {
  children: string;
  /** The smallest part of its size to which the font may shrink; what still does not fit is cut. */
  minimumScale: number;
}

/** One line whose font shrinks until it fits. */
export function FittedText({ minimumScale, ...rest }: FittedTextProps) {
  return <Text {...rest} numberOfLines={1} adjustsFontSizeToFit minimumFontScale={minimumScale} />;
}
