import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { GlassSurface } from '@/design/GlassSurface';
import { useTheme } from '@/design/theme';
import { Button } from '../controls/Button';
import { ModalLayer } from './ModalLayer';

interface ConfirmDialogProps {
  visible: boolean;
  title: string;
  message: string;
  confirmLabel?: string;
  cancelLabel?: string;
  /** For what cannot be undone. */
  danger?: boolean;
  /** What can be done first stands below the message. */
  children?: ReactNode;
  onConfirm: () => void;
  onCancel: () => void;
}

/** Asks before a step is taken. It stays until `visible` turns off. */
export function ConfirmDialog({
  visible,
  title,
  message,
  confirmLabel,
  cancelLabel,
  danger = false,
  children,
  onConfirm,
  onCancel,
}: ConfirmDialogProps) {
  const { colors, radius, spacing, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  return (
    <ModalLayer visible={visible} label={title} onRequestClose={onCancel}>
      <View style={[styles.backdrop, { backgroundColor: colors.scrim, padding: spacing.xl }]}>
        {/* The glass lets a little through, which must not be letters of the screen behind it. */}
        <View style={[styles.holder, { borderRadius: radius.xl, backgroundColor: colors.surface }]}>
          <GlassSurface
            depth="panel"
            borderRadius={radius.xl}
            padding={spacing.xl}
            style={[styles.dialog, { gap: spacing.md }]}
          >
            <ScrollView style={styles.texts} contentContainerStyle={{ gap: spacing.md }}>
              <Text role="heading" aria-level={2} style={[typography.titleLg, { color: colors.onSurface }]}>
                {title}
              </Text>
              <Text style={[typography.bodyMd, { color: colors.onSurfaceVariant }]}>{message}</Text>
              {children}
            </ScrollView>
            <View style={[styles.buttons, { gap: spacing.sm }]}>
              <Button variant="ghost" label={cancelLabel ?? t('common.cancel')} onPress={() => onCancel()} />
              <Button
                variant={danger ? 'danger' : 'primary'}
                label={confirmLabel ?? t('common.confirm')}
                onPress={() => onConfirm()}
              />
            </View>
          </GlassSurface>
        </View>
      </View>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  holder: { width: '100%', maxWidth: 420, maxHeight: '100%' },
  dialog: { flexShrink: 1 },
  texts: { flexGrow: 0, flexShrink: 1 },
  // Labels that do not fit beside each other stand one below the other.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', marginTop: 8 },
});
