import { StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { PressArea } from '../controls/PressArea';

interface StepperLineProps {
  /** Names the value and says it: "Duration: 7 days" */
  text: string;
  onDecrease: () => void;
  onIncrease: () => void;
}

/** A whole number that only its two buttons change. */
export function StepperLine({ text, onDecrease, onIncrease }: StepperLineProps) {
  const { colors, typography } = useTheme().theme;
  const { t } = useAppTranslation('cabinet');
  return (
    <View style={styles.line}>
      <Text aria-live="polite" style={[typography.bodyMd, styles.text, { color: colors.onSurface }]}>
        {text}
      </Text>
      <View style={styles.signs}>
        <SignButton
          sign="−"
          label={`${text}. ${t('stockAdjust.decreaseByA11y', { step: 1 })}`}
          onPress={onDecrease}
        />
        <SignButton
          sign="+"
          label={`${text}. ${t('stockAdjust.increaseByA11y', { step: 1 })}`}
          onPress={onIncrease}
        />
      </View>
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
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  // On a zoomed page the buttons make way for the words.
  text: { flex: 1, minWidth: 96 },
  signs: { flexDirection: 'row', gap: 8 },
  sign: { alignItems: 'center', justifyContent: 'center', borderWidth: 1 },
});
