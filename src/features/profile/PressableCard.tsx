/*
 * Draws a card whose content is one press target, with room for a separate control next to it. At
 * normal text size the two share a line; with large text the control falls below and the content
 * may wrap. The card's own padding is off and each part pads itself, so the press area reaches the
 * card's edge.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { useLargeText } from '@/components/layout/useLargeText';
import { Card, useTheme } from '@/design';

interface PressableCardProps {
  onPress: () => void;
  children: ReactNode;
  /** A button at the end of the card, which must not stand within the pressable part. */
  beside?: ReactNode;
  /**
   * When it is missing, no border colour is passed at all. `style` comes later in the list and can
   * override it.
   */
  borderColor?: string;
  /** Of the card. */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** A card that opens something. */
export function PressableCard({ onPress, children, beside, borderColor, style, testID }: PressableCardProps) {
  const { theme } = useTheme();
  const { radius, spacing } = theme;
  const largeText = useLargeText();
  return (
    <Card
      padded={false}
      style={[!largeText && styles.line, borderColor ? { borderColor } : undefined, style]}
    >
      <PressArea
        testID={testID}
        onPress={onPress}
        ringInside
        style={[
          styles.pressable,
          largeText ? styles.wrapping : styles.stretching,
          { gap: spacing.md, padding: spacing.md, borderRadius: radius.lg },
        ]}
      >
        {children}
      </PressArea>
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

/**
 * The line centres its parts vertically, so `stretching` needs its own `alignSelf` to make the
 * whole height pressable.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  pressable: { flexGrow: 1, flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap' },
  stretching: { flex: 1, minWidth: 0, alignSelf: 'stretch' },
});
