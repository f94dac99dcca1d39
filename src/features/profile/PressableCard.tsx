import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLargeText } from '@/components/layout/useLargeText';
import { rowFocusRing } from '@/components/settings/rowParts';
import { Card, useTheme } from '@/design';
import { useFocusRing } from '@/design/useFocusRing';

interface PressableCardProps {
  onPress: () => void;
  children: ReactNode;
  /** A button at the end of the card, which must not stand within the pressable part. */
  beside?: ReactNode;
  borderColor?: string;
  /** Of the card. */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** A card that opens something. */
export function PressableCard({ onPress, children, beside, borderColor, style, testID }: PressableCardProps) {
  const { theme } = useTheme();
  const { opacity, radius, spacing } = theme;
  const { focused, focusHandlers } = useFocusRing();
  const largeText = useLargeText();
  return (
    <Card
      padded={false}
      style={[!largeText && styles.line, borderColor ? { borderColor } : undefined, style]}
    >
      <Pressable
        {...focusHandlers}
        role="button"
        testID={testID}
        onPress={() => onPress()}
        style={({ pressed }) => [
          styles.pressable,
          !largeText && styles.stretching,
          { gap: spacing.md, padding: spacing.md, borderRadius: radius.lg },
          rowFocusRing(theme, focused),
          pressed && { opacity: opacity.pressed },
        ]}
      >
        {children}
      </Pressable>
      {beside && (
        <View
          style={
            largeText
              ? { paddingHorizontal: spacing.md, paddingBottom: spacing.md }
              : { paddingRight: spacing.md, paddingVertical: spacing.sm }
          }
        >
          {beside}
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  pressable: { flexGrow: 1, flexDirection: 'row', alignItems: 'center' },
  stretching: { flex: 1, minWidth: 0, alignSelf: 'stretch' },
});
