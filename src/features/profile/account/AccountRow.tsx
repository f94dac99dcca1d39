import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ROW_SIDE_SPACE, rowDivider, rowLine, SettingsRowTexts } from '@/components/settings/rowParts';
import { useTheme } from '@/design';

interface AccountRowProps {
  /** An icon or a mark before the texts. */
  leading?: ReactNode;
  title: string;
  subtitle: string;
  /** A small button at the end of the line. */
  action?: ReactNode;
  /** Stands below the line, within the row. */
  children?: ReactNode;
  isLast?: boolean;
}

/** A line of the account with what can be done about it. */
export function AccountRow({ leading, title, subtitle, action, children, isLast = false }: AccountRowProps) {
  const { theme } = useTheme();
  return (
    <View style={rowDivider(theme, isLast)}>
      <View style={rowLine}>
        {leading}
        <SettingsRowTexts title={title} subtitle={subtitle}>
          {action}
        </SettingsRowTexts>
      </View>
      {children}
    </View>
  );
}

/** What belongs to a row but needs its whole width. */
export function RowPanel({ children }: { children: ReactNode }) {
  const { spacing } = useTheme().theme;
  return <View style={[styles.panel, { gap: spacing.sm }]}>{children}</View>;
}

const styles = StyleSheet.create({
  panel: { paddingHorizontal: ROW_SIDE_SPACE, paddingBottom: ROW_SIDE_SPACE },
});
