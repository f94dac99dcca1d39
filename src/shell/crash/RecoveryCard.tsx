/*
 * Draws what the user sees after a crash: a title, a text, the diagnostic code if there is one,
 * and one button. It holds no state; the code and the answer to the button come from its caller,
 * KalvioErrorBoundary. It brings a KalvioThemeProvider along, since a provider inside the failed
 * tree is gone together with that tree.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/controls/Button';
import { DecorativeIcon } from '@/components/controls/DecorativeIcon';
import { Card } from '@/components/layout/Card';
import { tCore } from '@/core/texts';
import { KalvioThemeProvider } from '@/design/theme';

interface RecoveryCardProps {
  /**
   * With null the strip for the code is left out and the rest stays.
   */
  diagnosticCode: string | null;
  /**
   * The boundary clears its error here, so the card goes and the app is drawn anew; should that
   * throw again, the card comes back.
   */
  onRestart: () => void;
}

/** Its colours are fixed, and its theme is its own: the app's may be what failed. */
export function RecoveryCard({ diagnosticCode, onRestart }: RecoveryCardProps) {
  return (
    <KalvioThemeProvider initialPreference="light">
      <View role="main" style={styles.window}>
        <View role="alert" style={styles.alert}>
          <Card style={styles.card}>
            <DecorativeIcon name="status-overdue" size={36} color="#BA1A1A" />
            <Text role="heading" aria-level={1} style={styles.title}>
              {tCore('errorBoundary.title', { ns: 'ui' })}
            </Text>
            <Text style={styles.body}>{tCore('errorBoundary.body', { ns: 'ui' })}</Text>
            {diagnosticCode && (
              <View style={styles.codeStrip}>
                <Text selectable style={styles.code}>
                  {diagnosticCode}
                </Text>
              </View>
            )}
            <Button
              fullWidth
              label={tCore('errorBoundary.restartButton', { ns: 'ui' })}
              onPress={onRestart}
            />
          </Card>
        </View>
      </View>
    </KalvioThemeProvider>
  );
}

/**
 * The card stops growing at 420: a window 800 wide leaves it at 420, one of 360 leaves it 312
 * after the two paddings of 24.
 */
const styles = StyleSheet.create({
  window: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
    backgroundColor: '#F7FAF9',
  },
  alert: { width: '100%', alignItems: 'center' },
  card: { width: '100%', maxWidth: 420, alignItems: 'center', gap: 14 },
  title: { fontSize: 18, fontWeight: '700', color: '#151B1B', textAlign: 'center' },
  body: { fontSize: 14, lineHeight: 20, color: '#3F4B4A', textAlign: 'center' },
  codeStrip: { alignSelf: 'stretch', padding: 10, borderRadius: 8, backgroundColor: '#EEF4F3' },
  code: { fontSize: 11, lineHeight: 15, color: '#5C6B6A', textAlign: 'center' },
});
