/*
 * Places the navigation around the page and passes activeTab and onSelectTab through to whichever
 * form is shown. The main View keeps its position among the shell's children in both layouts, so
 * React keeps the page mounted, with its state, when a resize swaps bar and rail.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useBreakpoint } from '@/design/theme';
import { BottomBar } from './BottomBar';
import type { DestinationsProps } from './destinationsProps';
import { SideRail } from './SideRail';

interface AdaptiveAppShellProps extends DestinationsProps {
  children?: ReactNode;
}

/** The destinations below the content on a phone, and beside it on wider windows. */
export function AdaptiveAppShell({ activeTab, onSelectTab, children }: AdaptiveAppShellProps) {
  // isCompact chooses between bar and rail; isExpanded matters only once the rail is shown, where
  // it picks the wide form.
  const { isCompact, isExpanded } = useBreakpoint();
  const navigation = { activeTab, onSelectTab };
  return (
    <View style={[styles.shell, !isCompact && styles.wide]}>
      {!isCompact && (
        <View role="navigation" style={styles.rail}>
          <SideRail {...navigation} isDrawer={isExpanded} />
        </View>
      )}
      <View role="main" style={styles.content}>
        {children}
      </View>
      {isCompact && (
        <View role="navigation">
          <BottomBar {...navigation} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  shell: { flex: 1 },
  wide: { flexDirection: 'row' },
  // As high as the window.
  rail: { flexDirection: 'row' },
  content: { flex: 1, minWidth: 0 },
});
