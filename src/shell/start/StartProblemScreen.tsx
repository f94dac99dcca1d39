import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/controls/Button';
import { EmptyState } from '@/components/layout/EmptyState';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import type { StartProblem } from './useStart';

interface StartProblemScreenProps {
  problem: StartProblem;
  isTrying: boolean;
  onTryAgain: () => void;
  onBeginAnew: () => void;
}

const TEXTS = {
  openElsewhere: { title: 'shell.openElsewhereTitle', body: 'shell.openElsewhereBody' },
  unreadable: { title: 'shell.startFailedTitle', body: 'shell.unreadableBody' },
  noStorage: { title: 'shell.startFailedTitle', body: 'shell.noStorageBody' },
  failed: { title: 'shell.startFailedTitle', body: 'shell.startFailedBody' },
} as const;

/** Lies above the splash when the family could not be loaded. */
export function StartProblemScreen({ problem, isTrying, onTryAgain, onBeginAnew }: StartProblemScreenProps) {
  const { colors } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const insets = useSafeAreaInsets();
  return (
    <View role="alert" style={[StyleSheet.absoluteFill, { backgroundColor: colors.background }]}>
      <ScrollView
        role="main"
        contentContainerStyle={[
          styles.content,
          { paddingTop: insets.top + SPACE, paddingBottom: insets.bottom + SPACE },
        ]}
      >
        <View style={styles.column}>
          <EmptyState
            icon={problem === 'openElsewhere' ? 'app-icon' : 'status-overdue'}
            title={t(TEXTS[problem].title)}
            description={t(TEXTS[problem].body)}
          />
          <Button fullWidth label={t('errorState.retryAction')} loading={isTrying} onPress={onTryAgain} />
          {problem === 'unreadable' && (
            <Button
              fullWidth
              variant="tonal"
              label={t('shell.beginAnewAction')}
              disabled={isTrying}
              onPress={onBeginAnew}
              testID="start-begin-anew"
            />
          )}
        </View>
      </ScrollView>
    </View>
  );
}

const SPACE = 24;

const styles = StyleSheet.create({
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: SPACE },
  column: { width: '100%', maxWidth: 420, gap: 16 },
});
