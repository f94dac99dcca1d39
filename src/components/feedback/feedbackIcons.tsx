/*
 * Draws the icons of the feedback dialog as vector paths, each scaled from a fixed viewBox to the
 * requested size, so that strokes grow and shrink with it.
 */
import Svg, { Circle, Path } from 'react-native-svg';

interface FeedbackIconProps {
  color: string;
  size?: number;
}

/**
 * "as const" keeps the literal types that the stroke props ask for; plain strings would not fit
 * them.
 */
const round = { strokeLinecap: 'round', strokeLinejoin: 'round' } as const;

/**
 * The second path consists of three strokes only 0.01 long, which the round caps turn into dots.
 */
export function ChatSparkIcon({ color, size = 20 }: FeedbackIconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Path d="M5.2 19.6 6.3 15.9A7.5 7.5 0 1 1 9 17.7Z" stroke={color} strokeWidth={2} {...round} />
      <Path d="M9.5 11h.01M12.4 11h.01M15.3 11h.01" stroke={color} strokeWidth={2.4} {...round} />
    </Svg>
  );
}

export function TelegramPaperPlaneIcon({ color = '#FFFFFF', size = 20 }: Partial<FeedbackIconProps>) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Path
        d="M21.3 3.4 2.9 10.8l5.5 2 8.3-5.4-6.4 6.8v5l2.9-2.8 4.4 3.2Z"
        fill={color}
        stroke={color}
        strokeWidth={0.8}
        {...round}
      />
    </Svg>
  );
}

/**
 * The tick is white whatever the colour, so the colour has to be dark enough for it to show.
 */
export function CheckCircleIcon({ color, size = 44 }: FeedbackIconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 48 48" fill="none">
      <Circle cx={24} cy={24} r={22} fill={color} fillOpacity={0.14} />
      <Circle cx={24} cy={24} r={16} fill={color} />
      <Path d="M17 24.5 21.8 29.2 31.5 19.5" stroke="#FFFFFF" strokeWidth={3.2} {...round} />
    </Svg>
  );
}

/**
 * At the default size the stroke is 2.2 × 18 / 24 = 1.65 wide.
 */
export function CloseIcon({ color, size = 18 }: FeedbackIconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Path d="M6 6 18 18M18 6 6 18" stroke={color} strokeWidth={2.2} {...round} />
    </Svg>
  );
}
