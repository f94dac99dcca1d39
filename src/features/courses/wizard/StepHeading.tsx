import { useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { focusInPlace } from '@/components/forms/focusView';
import { useTheme } from '@/design';
import { noBrowserRing } from '@/design/useFocusRing';

interface StepHeadingProps {
  title: string;
  /** The step has come in answer to a press: the keyboard and a screen reader go on from here, not from the footer. */
  takesFocus: boolean;
}

export function StepHeading({ title, takesFocus }: StepHeadingProps) {
  const { colors, typography } = useTheme().theme;
  const heading = useRef<View>(null);
  useEffect(() => {
    if (takesFocus) focusInPlace(heading.current);
  }, [takesFocus]);
  return (
    <View
      ref={heading}
      accessible
      role="heading"
      aria-level={2}
      tabIndex={-1}
      style={[styles.heading, noBrowserRing]}
    >
      <Text style={[typography.titleMd, { color: colors.primary }]}>{title}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ heading: { flexShrink: 1 } });
