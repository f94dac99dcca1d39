import { Pressable, StyleSheet, Text, View } from 'react-native';
import { PressArea } from '@/components/controls/PressArea';
import { ROW_SIDE_SPACE, rowDivider, rowLine } from '@/components/settings/rowParts';
import { UnfoldChevron } from '@/components/settings/UnfoldingRow';
import { useAppTranslation } from '@/core/useAppTranslation';
import { SettingsIconTile, useTheme } from '@/design';
import { noBrowserRing, ringOutline, useFocusRing } from '@/design/useFocusRing';
import { reminderReach } from '@/notifications/reminderReach';
import { getReminderSoundSummary } from '@/notifications/sounds';
import type { AlarmCapabilities } from '@/notifications/types';
import { MelodyDrawer } from './MelodyDrawer';
import { PreviewButton } from './PreviewButton';
import { useMelodyPicker } from './useMelodyPicker';

/** The melody of all reminders. Its row unfolds the choice. */
export function MelodyPicker({ capabilities }: { capabilities: AlarmCapabilities }) {
  const { theme } = useTheme();
  const { colors, typography } = theme;
  const { t, locale } = useAppTranslation('profile');
  const melody = useMelodyPicker(capabilities);
  const { sound, systemSoundUri, systemSoundTitle } = melody.settings;
  const title =
    sound === 'SYSTEM' && reminderReach() === 'notifications'
      ? t('reminders.phoneDefaultTitle')
      : getReminderSoundSummary(sound, systemSoundTitle, locale).label;
  const isSilent = sound === 'SILENT';
  return (
    <View style={rowDivider(theme, false)}>
      <View style={styles.line}>
        <PressArea
          testID="melody-row"
          onPress={melody.handleToggleSoundSpoiler}
          ringInside
          style={[rowLine, styles.opener]}
        >
          <SettingsIconTile
            icon={isSilent ? 'sys-sound-off' : 'nav-notifications'}
            tone={isSilent ? 'neutral' : 'primary'}
          />
          <View style={styles.texts}>
            <Text style={[typography.titleSm, { color: colors.onSurface }]}>
              {t('reminders.melodyLabel')}
            </Text>
            <Text style={[typography.bodySm, { color: colors.onSurfaceVariant }]}>{title}</Text>
          </View>
        </PressArea>
        {!isSilent && (
          <PreviewButton
            melody={melody}
            sound={sound}
            uri={systemSoundUri}
            title={title}
            playLabel={t('reminders.soundPreviewA11y', { title })}
          />
        )}
        <ChevronButton isOpen={melody.isOpen} onPress={melody.handleToggleSoundSpoiler} />
      </View>
      {melody.isOpen && (
        <View style={styles.drawer}>
          <MelodyDrawer melody={melody} />
        </View>
      )}
    </View>
  );
}

function ChevronButton({ isOpen, onPress }: { isOpen: boolean; onPress: () => void }) {
  const { colors, componentSizes, radius } = useTheme().theme;
  const { t } = useAppTranslation('profile');
  const { focused, focusHandlers } = useFocusRing();
  return (
    <Pressable
      {...focusHandlers}
      role="button"
      aria-expanded={isOpen}
      aria-label={t(isOpen ? 'reminders.soundCollapseA11y' : 'reminders.soundExpandA11y')}
      onPress={() => onPress()}
      style={[
        styles.chevron,
        { width: componentSizes.touchMin, height: componentSizes.touchMin, borderRadius: radius.full },
        focused ? ringOutline(colors) : noBrowserRing,
      ]}
    >
      <UnfoldChevron expanded={isOpen} size={16} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  opener: { flex: 1, minWidth: 0 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  chevron: { alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  drawer: { paddingHorizontal: ROW_SIDE_SPACE, paddingBottom: ROW_SIDE_SPACE },
});
