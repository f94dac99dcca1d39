import { useEffect, useRef } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppTranslation } from '@/core/useAppTranslation';
import { useTheme } from '@/design/theme';
import { noBrowserRing, useFocusRing } from '@/design/useFocusRing';
import type { LiveIntakeBannerPayload } from '@/notifications/types';
import { DecorativeIcon } from '../controls/DecorativeIcon';
import { MarqueeText } from '../controls/MarqueeText';
import { focusInPlace } from '../forms/focusView';
import { MedicationFormTile } from '../intake/MedicationFormTile';
import { restOfRow } from '../layout/restOfRow';
import { TouchReach } from '../layout/TouchReach';
import { useLargeText } from '../layout/useLargeText';
import { once } from '../presses/pressOnce';
import { bannerFocusRing } from './RaisedButton';

const CLOSE_REACH = { top: 6, right: 6, bottom: 6, left: 6 };

interface BannerHeaderProps {
  payload: LiveIntakeBannerPayload;
  onClose: () => void;
}

export function BannerHeader({ payload, onClose }: BannerHeaderProps) {
  const { radius, typography } = useTheme().theme;
  const { t } = useAppTranslation('ui');
  const { isRepeat, memberName, medicationName, doseLabel, mealLabel, scheduledTime } = payload;
  const title = t(isRepeat ? 'liveBanner.repeatReminder' : 'liveBanner.timeToTake');
  const heading = useRef<View>(null);
  // The next intake takes the answered one's place in the same layer: nothing else tells a screen reader.
  useEffect(() => focusInPlace(heading.current), []);
  return (
    <View style={styles.row}>
      <View
        ref={heading}
        accessible
        role="heading"
        aria-level={2}
        aria-label={[title, memberName, medicationName, doseLabel, mealLabel, scheduledTime]
          .filter(Boolean)
          .join(', ')}
        tabIndex={-1}
        style={[styles.forWhom, noBrowserRing]}
      >
        <View style={[styles.pill, { borderRadius: radius.full }]}>
          <DecorativeIcon name="nav-notifications" size={14} appearance="3d" />
          <Text style={[typography.labelMd, styles.pillText]}>{title}</Text>
        </View>
        <Text style={[typography.labelLg, styles.member]}>{memberName}</Text>
      </View>
      <CloseButton onPress={onClose} />
    </View>
  );
}

function CloseButton({ onPress }: { onPress: () => void }) {
  const { t } = useAppTranslation('ui');
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-label={t('common.close')}
      testID="live-banner-close-btn"
      hitSlop={CLOSE_REACH}
      // The next intake's banner has its own at this very place.
      onPress={once(onPress)}
      style={({ pressed }) => [
        styles.close,
        pressed && styles.closePressed,
        focused ? bannerFocusRing : noBrowserRing,
      ]}
    >
      <TouchReach {...CLOSE_REACH} />
      <DecorativeIcon name="sys-close" size={16} color="#FFFFFF" appearance="glyph" />
    </Pressable>
  );
}

export function BannerMedicine({ payload }: { payload: LiveIntakeBannerPayload }) {
  const { radius, typography } = useTheme().theme;
  const largeText = useLargeText();
  return (
    <View style={[styles.row, styles.wrapping]}>
      <MedicationFormTile form={payload.medicationForm} size={48} iconSize={30} />
      <View style={[styles.texts, largeText && styles.aboveTime]}>
        <MarqueeText
          text={payload.medicationName}
          style={[typography.titleLg, styles.name]}
          testID="live-banner-med-name"
        />
        <Text style={[typography.bodyMd, styles.details]}>
          {[payload.doseLabel, payload.mealLabel].filter(Boolean).join(' · ')}
        </Text>
      </View>
      <View style={[styles.time, { borderRadius: radius.sm }]}>
        <Text style={[typography.titleMd, typography.tabular, styles.name]}>{payload.scheduledTime}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 1,
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    backgroundColor: '#E6F7F5',
  },
  pillText: { flexShrink: 1, color: '#004F4F', fontWeight: '700' },
  forWhom: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 10,
    rowGap: 4,
  },
  wrapping: { flexWrap: 'wrap' },
  member: { flexShrink: 1, color: '#D9F3F1' },
  close: {
    width: 32,
    height: 32,
    borderRadius: 16,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, 0.16)',
  },
  closePressed: { opacity: 0.75 },
  texts: { ...restOfRow(120), gap: 2 },
  aboveTime: { flexBasis: '75%' },
  name: { color: '#FFFFFF', fontWeight: '700' },
  details: { color: '#D9F3F1' },
  time: {
    flexShrink: 0,
    paddingHorizontal: 10,
    paddingVertical: 6,
    backgroundColor: 'rgba(255, 255, 255, 0.16)',
  },
});
