import { type ReactNode, useRef, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { DateTimePicker } from '@/platform/dateTimePicker';
import { softKeyboard } from '@/platform/keyboard';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { FittedText } from '../controls/FittedText';
import { focusView } from './focusView';

const LOUD_BORDER = 1.5;
const SMALLEST_TEXT = 0.85;

interface PickerFieldProps {
  label: string;
  /** What the field shows; without it, the placeholder. */
  shown: string | null;
  placeholder: string;
  icon: string;
  iconSize: number;
  gap: number;
  sideSpace: number;
  error?: string | null;
  containerStyle?: StyleProp<ViewStyle>;
  testID?: string;
  /** Stands at the end of the field, beside what opens the picker. */
  beside?: ReactNode;
  mode: 'date' | 'time';
  /** Where the picker starts, asked when it opens. */
  startAt: () => Date;
  minimumDate?: Date;
  maximumDate?: Date;
  onPick: (date: Date) => void;
}

/** A field that cannot be typed into: pressing it opens the system's picker. */
export function PickerField({
  label,
  shown,
  placeholder,
  icon,
  iconSize,
  gap,
  sideSpace,
  error,
  containerStyle,
  testID,
  beside,
  mode,
  startAt,
  minimumDate,
  maximumDate,
  onPick,
}: PickerFieldProps) {
  const { colors, componentSizes, opacity, radius, spacing, typography } = useTheme().theme;
  const { focused, focusHandlers } = useFocusRing();
  const [start, setStart] = useState<Date | null>(null);
  const opener = useRef<View>(null);
  const open = start !== null;

  const borderColor = () => {
    if (error) return colors.error;
    return open ? colors.primary : colors.outlineVariant;
  };

  return (
    <View style={[{ gap: spacing.xs }, containerStyle]}>
      <Text style={[typography.labelMd, { color: colors.onSurfaceVariant }]}>{label}</Text>
      <View
        style={[
          styles.box,
          {
            minHeight: componentSizes.inputMin,
            borderRadius: radius.sm,
            backgroundColor: colors.surfaceLowest,
            borderWidth: open || error ? LOUD_BORDER : 1,
            borderColor: borderColor(),
          },
          focused && ringOutline(colors),
        ]}
      >
        <Pressable
          {...focusHandlers}
          ref={opener}
          role="button"
          aria-label={shown ? `${label}, ${shown}` : label}
          testID={testID}
          onPress={() => {
            softKeyboard.dismiss();
            setStart(startAt());
          }}
          style={({ pressed }) => [
            styles.opener,
            noBrowserRing,
            { gap, paddingHorizontal: sideSpace },
            pressed && { opacity: opacity.pressed },
          ]}
        >
          <DecorativeIcon name={icon} size={iconSize} color={colors.primary} />
          <FittedText
            minimumScale={SMALLEST_TEXT}
            style={[
              typography.bodyLg,
              typography.tabular,
              styles.text,
              { color: shown ? colors.onSurface : colors.outline },
            ]}
          >
            {shown ?? placeholder}
          </FittedText>
        </Pressable>
        {beside}
      </View>
      {error ? (
        <Text role="alert" style={[typography.labelMd, { color: colors.error }]}>
          {error}
        </Text>
      ) : null}
      {start && (
        <DateTimePicker
          label={label}
          mode={mode}
          value={start}
          minimumDate={minimumDate}
          maximumDate={maximumDate}
          onEvent={(event) => {
            setStart(null);
            focusView(opener.current);
            if (event.type === 'set') onPick(event.date);
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'stretch' },
  opener: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center' },
  text: { flexShrink: 1 },
});
