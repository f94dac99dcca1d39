import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { KeyboardAwareFormScroll, ScreenHeader, useTheme } from '@/design';
import { safeGoBack } from '@/platform/navigation';

/** Lets the last button be scrolled clear of the feedback button. */
const SPACE_BELOW = 144;

interface FormPageProps {
  title: string;
  subtitle?: string;
  rightAction?: ReactNode;
  maxWidth?: number;
  gap?: number;
  children: ReactNode;
}

/** A header that leads back, above one column that scrolls. */
export function FormPage({ title, subtitle, rightAction, maxWidth = 680, gap, children }: FormPageProps) {
  const { spacing } = useTheme().theme;
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <ScreenHeader
        title={title}
        subtitle={subtitle}
        onBack={() => safeGoBack(router)}
        rightAction={rightAction}
      />
      <KeyboardAwareFormScroll
        extraBottomPadding={SPACE_BELOW}
        contentContainerStyle={[
          styles.column,
          { maxWidth, gap: gap ?? spacing.lg, paddingHorizontal: spacing.lg, paddingTop: spacing.lg },
        ]}
      >
        {children}
      </KeyboardAwareFormScroll>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  column: { width: '100%', alignSelf: 'center' },
});
