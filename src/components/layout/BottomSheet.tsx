import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { IconButton } from '../controls/IconButton';
import { useKeyboardHeight } from '../forms/useKeyboardHeight';
import { useWindowHeight } from '../forms/useWindowHeight';
import { CloseArea } from './CloseArea';
import { ModalLayer } from './ModalLayer';
import { placeSheet } from './sheetPlacement';

const SCROLL_RIM = 6;

interface BottomSheetProps {
  visible: boolean;
  title: string;
  /** The user wants to leave. The sheet stays until `visible` turns off. */
  onClose: () => void;
  children?: ReactNode;
}

export function BottomSheet({ visible, title, onClose, children }: BottomSheetProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const insets = useSafeAreaInsets();
  // Followed also while the sheet is closed: it may open over a keyboard that is already there.
  const keyboardHeight = useKeyboardHeight();
  const windowHeight = useWindowHeight(keyboardHeight);
  const { innerSpaceBelow, maxHeight } = placeSheet({ windowHeight, keyboardHeight, insets });

  return (
    <ModalLayer visible={visible} label={title} onRequestClose={onClose} coversStatusBar>
      <View style={[styles.backdrop, { backgroundColor: colors.scrim, paddingBottom: keyboardHeight }]}>
        {/* The glass lets a little through, which must not be letters of the screen behind it. */}
        <View
          style={[
            styles.sheet,
            {
              maxHeight,
              backgroundColor: colors.surface,
              borderTopLeftRadius: radius.xxl,
              borderTopRightRadius: radius.xxl,
            },
          ]}
        >
          <GlassSurface
            depth="panel"
            borderRadius={0}
            style={[
              styles.surface,
              {
                gap: spacing.md,
                paddingHorizontal: spacing.xl,
                paddingTop: spacing.xl,
                paddingBottom: innerSpaceBelow,
                borderTopLeftRadius: radius.xxl,
                borderTopRightRadius: radius.xxl,
              },
            ]}
          >
            <View style={[styles.handle, { backgroundColor: colors.outlineVariant }]} />
            <View style={[styles.titleRow, { gap: spacing.sm }]}>
              <Text
                role="heading"
                aria-level={2}
                style={[typography.titleLg, styles.title, { color: colors.onSurface }]}
              >
                {title}
              </Text>
              <IconButton icon="sys-close" accessibilityLabel={t('common.close')} onPress={() => onClose()} />
            </View>
            <ScrollView
              style={styles.scroll}
              contentContainerStyle={[styles.content, { gap: spacing.md }]}
              showsVerticalScrollIndicator={false}
              keyboardShouldPersistTaps="handled"
            >
              {children}
            </ScrollView>
          </GlassSurface>
        </View>
        <CloseArea label={t('sheet.closeA11y')} onClose={onClose} />
      </View>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, justifyContent: 'flex-end', alignItems: 'center' },
  // On a wide window the lines of a sheet would grow too long to read.
  sheet: { width: '100%', maxWidth: 640, zIndex: 1 },
  surface: { flexShrink: 1 },
  handle: { alignSelf: 'center', width: 40, height: 4, borderRadius: 2, marginTop: -6, marginBottom: 2 },
  titleRow: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, minWidth: 0 },
  // Wider than its content, or it would cut off shadows and focus rings.
  scroll: { flexGrow: 0, flexShrink: 1, margin: -SCROLL_RIM },
  content: { padding: SCROLL_RIM, paddingBottom: SCROLL_RIM + 4 },
});
