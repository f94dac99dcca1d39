import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { useAppTranslation } from '@/core/useAppTranslation';
import { TimelineSectionHeader, useTheme } from '@/design';

const ADD_REACH = { top: 14, bottom: 14, left: 12, right: 12 };

interface TimelineSectionProps {
  title: string;
  /** A section with a count of none is not there. */
  count?: number;
  muted?: boolean;
  /** Stands at the end of the header. */
  atEnd?: ReactNode;
  children: ReactNode;
}

export function TimelineSection({ title, count, muted, atEnd, children }: TimelineSectionProps) {
  const { t } = useAppTranslation('today');
  if (count === 0) return null;
  return (
    <View style={styles.section}>
      <View style={styles.header}>
        <View style={styles.title}>
          <TimelineSectionHeader
            title={title}
            muted={muted}
            countLabel={count === undefined ? undefined : t('timeline.eventsCount', { count })}
          />
        </View>
        {atEnd}
      </View>
      {children}
    </View>
  );
}

export function AddLink({ onPress }: { onPress: () => void }) {
  const { colors, radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('today');
  return (
    <PressArea reach={ADD_REACH} style={{ borderRadius: radius.sm }} onPress={onPress}>
      <Text style={[typography.labelLg, { color: colors.primary }]}>
        {`+ ${t('timeline.careEvents.add')}`}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  section: { gap: 10 },
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  // On a narrow phone the longest title leaves no room beside it.
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 270 },
});
