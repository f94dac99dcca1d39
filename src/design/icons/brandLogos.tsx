// The marks on the buttons of the social sign-in.
import { View } from 'react-native';
import Svg, { Circle, Text } from 'react-native-svg';
import { useAppTranslation } from '@/core/useAppTranslation';

interface LogoProps {
  size?: number;
}

interface DiscProps {
  size: number;
  label: string;
  fill: string;
  sign: string;
  /**
   * Like the font size, in units of the 24 grid, so both grow with the logo: a font size of 12 at
   * size 22 is drawn 11 high.
   */
  baseline: number;
  fontSize: number;
}

/**
 * The label sits on the outer view, which names the whole mark as one image. The radius of 11
 * leaves one unit free around the disc.
 */
function LetteredDisc({ size, label, fill, sign, baseline, fontSize }: DiscProps) {
  return (
    <View role="img" aria-label={label} style={{ width: size, height: size }}>
      <Svg width={size} height={size} viewBox="0 0 24 24">
        <Circle cx={12} cy={12} r={11} fill={fill} />
        <Text
          x={12}
          y={baseline}
          textAnchor="middle"
          fill="#FFFFFF"
          fontFamily="sans-serif"
          fontSize={fontSize}
          fontWeight="700"
        >
          {sign}
        </Text>
      </Svg>
    </View>
  );
}

/**
 * Both label and letter are translated, so the mark follows a change of language.
 */
export function YandexIdBrandLogo({ size = 22 }: LogoProps) {
  const { t } = useAppTranslation('ui');
  return (
    <LetteredDisc
      size={size}
      label={t('icons.yandexId')}
      fill="#FC3F1D"
      sign={t('icons.yandexGlyph')}
      baseline={16.5}
      fontSize={13.5}
    />
  );
}

/**
 * Two letters need a smaller font than one to fit the same disc.
 */
export function VkIdBrandLogo({ size = 22 }: LogoProps) {
  return <LetteredDisc size={size} label="VK ID" fill="#0077FF" sign="VK" baseline={15.8} fontSize={10} />;
}
