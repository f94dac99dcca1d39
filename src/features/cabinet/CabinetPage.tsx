import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useRoomBetweenBars } from '@/components/layout/useRoomBetweenBars';
import { KeyboardAwareFormScroll, ScreenHeader, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';

const WIDEST_COLUMN = 640;
/** Lets the last button be scrolled clear of the feedback button. */
const SPACE_BELOW = 144;

interface CabinetPageProps {
  title: string;
  subtitle?: string;
  rightAction?: ReactNode;
  /** Stays below what scrolls, where there is room for it. */
  footer?: ReactNode;
  children: ReactNode;
}

/** A page above the cabinet: a header that leads back there, and one column that scrolls. */
export function CabinetPage({ title, subtitle, rightAction, footer, children }: CabinetPageProps) {
  const { spacing } = useTheme().theme;
  const { top } = useSafeAreaInsets();
  const hasRoom = useRoomBetweenBars();
  return (
    <View style={[styles.screen, { paddingTop: top }]}>
      <ScreenHeader title={title} subtitle={subtitle} onBack={leaveForCabinet} rightAction={rightAction} />
      <KeyboardAwareFormScroll
        extraBottomPadding={footer && !hasRoom ? 0 : SPACE_BELOW}
        contentContainerStyle={[styles.column, { gap: spacing.lg, padding: spacing.lg }]}
      >
        {children}
        {!hasRoom && footer}
      </KeyboardAwareFormScroll>
      {hasRoom && footer}
    </View>
  );
}

export function leaveForCabinet(): void {
  safeGoBack(router, '/(tabs)/cabinet');
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', maxWidth: WIDEST_COLUMN, alignSelf: 'center' },
});
