import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import type { AvatarImage } from '@/design/avatars/avatarImages';
import { useTheme } from '@/design/theme';
import { shownInitials } from '@/domain/members/names';
import { DecorativeIcon } from '../controls/DecorativeIcon';

export interface AvatarProps {
  name: string;
  initials?: string;
  source?: AvatarImage | null;
  size?: number;
  isPet?: boolean;
  bordered?: boolean;
}

/** The round picture of a member, else the initials, or the sign of a pet. */
export function Avatar({ name, initials, source, size = 44, isPet = false, bordered = true }: AvatarProps) {
  const { colors, typography } = useTheme().theme;
  const [failedSource, setFailedSource] = useState<AvatarImage | null>(null);
  const round = { width: size, height: size, borderRadius: size / 2, borderColor: colors.glass.rimLight };

  if (source && source !== failedSource) {
    return (
      // Named itself, the browser's picture is two elements that both say the name.
      <View role="img" aria-label={name} style={styles.picture}>
        <Image
          source={source}
          fadeDuration={0}
          onError={() => setFailedSource(source)}
          style={[
            styles.filling,
            round,
            { backgroundColor: colors.surfaceLow },
            bordered && { borderWidth: 1.5 },
          ]}
        />
      </View>
    );
  }
  const fontSize = Math.max(11, Math.round(0.36 * size));
  return (
    <View
      role="img"
      aria-label={name}
      style={[
        styles.block,
        round,
        { backgroundColor: isPet ? colors.tertiaryContainer : colors.primaryContainer },
        bordered && { borderWidth: 1 },
      ]}
    >
      {isPet ? (
        <DecorativeIcon
          name="fam-pet"
          size={Math.round(0.68 * size)}
          color={colors.onTertiaryContainer}
          active
          appearance="3d"
        />
      ) : (
        <Text
          aria-hidden
          numberOfLines={1}
          // The circle does not grow with the letters.
          allowFontScaling={false}
          style={[
            typography.labelMd,
            { fontSize, lineHeight: Math.round(fontSize * 1.25), fontWeight: '600' },
            { color: colors.onPrimaryContainer },
          ]}
        >
          {shownInitials(name, initials)}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { flexShrink: 0 },
  filling: { resizeMode: 'cover' },
  block: { flexShrink: 0, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
