import { StyleSheet, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { FittedText } from '../controls/FittedText';
import { RaisedButton } from './RaisedButton';

const EDGE = 3.5;
const PRESSED = { down: 2, scale: 0.98 };
const SMALLEST_LABEL = 0.75;

interface BannerActionsProps {
  medicationName: string;
  choosesSnooze: boolean;
  onTake: () => void;
  onSnooze: () => void;
  /** Absent for a test, which has no details. */
  onDetails?: () => void;
}

export function BannerActions({
  medicationName,
  choosesSnooze,
  onTake,
  onSnooze,
  onDetails,
}: BannerActionsProps) {
  const { radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const round = { borderRadius: radius.md };
  return (
    <View style={styles.row}>
      <RaisedButton
        edge={EDGE}
        pressedBy={PRESSED}
        accessibilityLabel={`${t('intakeActions.take')}, ${medicationName}`}
        testID="live-banner-take-btn"
        onPress={onTake}
        style={[styles.button, styles.take, round]}
      >
        <DecorativeIcon name="status-taken" size={20} appearance="3d" />
        <FittedText minimumScale={SMALLEST_LABEL} style={[typography.titleSm, styles.takeLabel]}>
          {t('intakeActions.take')}
        </FittedText>
      </RaisedButton>
      <View style={styles.others}>
        <RaisedButton
          edge={EDGE}
          pressedBy={PRESSED}
          expanded={choosesSnooze}
          testID="live-banner-snooze-btn"
          onPress={onSnooze}
          style={[styles.button, styles.snooze, round]}
        >
          <DecorativeIcon name="status-snoozed" size={20} appearance="3d" />
          <FittedText minimumScale={SMALLEST_LABEL} style={[typography.titleSm, styles.snoozeLabel]}>
            {t('intakeActions.snooze')}
          </FittedText>
        </RaisedButton>
        {onDetails && (
          <RaisedButton
            edge={EDGE}
            pressedBy={{ down: PRESSED.down }}
            accessibilityLabel={t('intakeActions.details')}
            testID="live-banner-details-btn"
            onPress={onDetails}
            style={[styles.details, round]}
          >
            <DecorativeIcon name="description" size={22} appearance="3d" />
          </RaisedButton>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // A button is as wide as its label at least; what finds no room beside it goes below.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'stretch', gap: 8 },
  others: { flexDirection: 'row', flexGrow: 1, flexShrink: 1, gap: 8 },
  button: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: 0,
    minHeight: 46,
    paddingHorizontal: 8,
    borderWidth: 1,
  },
  take: { backgroundColor: '#F5FFFD', borderColor: '#FFFFFF', borderBottomColor: '#93C9C2' },
  takeLabel: { flexShrink: 1, color: '#004F4F', fontWeight: '700' },
  snooze: { backgroundColor: '#FFE9B8', borderColor: '#FFF4DA', borderBottomColor: '#D49E48' },
  snoozeLabel: { flexShrink: 1, color: '#5C3500', fontWeight: '700' },
  details: {
    width: 46,
    minHeight: 46,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    backgroundColor: 'rgba(255, 255, 255, 0.18)',
    borderColor: 'rgba(255, 255, 255, 0.34)',
    borderBottomColor: 'rgba(0, 32, 32, 0.42)',
  },
});
