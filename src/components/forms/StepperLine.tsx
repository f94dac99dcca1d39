import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { PressArea } from '../controls/PressArea';

interface StepperLineProps {
  /** Names the value and says it: "Dose: 1 tab." */
  text: string;
  onDecrease: () => void;
  onIncrease: () => void;
}

/** A value that only its two buttons change. */
export function StepperLine({ text, onDecrease, onIncrease }: StepperLineProps) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  return (
    <View style={styles.line}>
      <Text aria-live="polite" style={[typography.bodyMd, styles.text, { color: colors.onSurface }]}>
        {text}
      </Text>
      <SignButton sign="−" label={`${text}. ${t('doseSelector.decrease')}`} onPress={onDecrease} />
      <SignButton sign="+" label={`${text}. ${t('doseSelector.increase')}`} onPress={onIncrease} />
    </View>
  );
}

function SignButton({ sign, label, onPress }: { sign: string; label: string; onPress: () => void }) {
  const { colors, componentSizes, radius, typography } = useTheme().theme;
  return (
    <PressArea
      repeatable
      aria-label={label}
      onPress={onPress}
      style={[
        styles.sign,
        {
          width: componentSizes.touchMin,
          height: componentSizes.touchMin,
          borderRadius: radius.sm,
          borderColor: colors.outlineVariant,
          backgroundColor: colors.surfaceLowest,
        },
      ]}
    >
      <Text allowFontScaling={false} style={[typography.titleLg, { color: colors.primary }]}>
        {sign}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flex: 1, minWidth: 0 },
  sign: { alignItems: 'center', justifyContent: 'center', borderWidth: 1 },
});
